#include "sharing/MultipartFormDataRequestBuilder.h"
#include "base/Error.h"
#include "base/Random.h"

namespace service {

namespace {

std::string checked(std::string text)
{
    if (text.find_first_of("\r\n") != text.npos)
        throw DataError("a part of an upload has a line break in its name");
    return text;
}

std::string quoted(const std::string& name)
{
    std::string text = "\"";
    for (char c : checked(name))
        c == '"' ? text += "%22" : text += c;
    return text + "\"";
}

}

MultipartFormDataRequestBuilder& MultipartFormDataRequestBuilder::withField(std::string name, std::string value)
{
    _fields.push_back({"Content-Disposition: form-data; name=" + quoted(name) + "\r\n", Bytes(std::move(value))});
    return *this;
}

MultipartFormDataRequestBuilder& MultipartFormDataRequestBuilder::withFile(
    std::string name, std::string filename, std::string mimeType, Bytes bytes)
{
    _files.push_back({"Content-Disposition: form-data; name=" + quoted(name) + "; filename=" + quoted(filename)
            + "\r\nContent-Type: " + checked(std::move(mimeType)) + "\r\n",
        std::move(bytes)});
    return *this;
}

net::HttpRequest MultipartFormDataRequestBuilder::request(Random& random) const
{
    std::string boundary;
    auto isInside = [&](const Part& part) { return part.content.text().find(boundary) != std::string_view::npos; };
    do
        boundary = std::to_string(random.whole(0, INT32_MAX - 1)); // must not occur in any part
    while (std::ranges::any_of(_fields, isInside) || std::ranges::any_of(_files, isInside));
    ByteWriter body;
    for (const auto* parts : {&_fields, &_files}) {
        for (const Part& part : *parts) {
            body.characters("--" + boundary + "\r\n" + part.head + "\r\n");
            body.bytes(part.content);
            body.characters("\r\n");
        }
    }
    body.characters("--" + boundary + "--");
    return {.address = _url,
        .method = "POST",
        .headers = {{"Content-Type", "multipart/form-data; boundary=" + boundary}},
        .body = body.take()};
}

}
