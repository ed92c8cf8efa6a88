#pragma once
#include "net/Http.h"

class Random;

namespace service {

// Builds a form with files, as browsers upload it (multipart/form-data).
class MultipartFormDataRequestBuilder {
public:
    explicit MultipartFormDataRequestBuilder(std::string url = {})
        : _url(std::move(url))
    {
    }
    MultipartFormDataRequestBuilder& withURL(std::string url)
    {
        _url = std::move(url);
        return *this;
    }
    // Throws DataError for names with a line break, because they could add headers.
    MultipartFormDataRequestBuilder& withField(std::string name, std::string value);
    MultipartFormDataRequestBuilder& withFile(std::string name, std::string filename, std::string mimeType, Bytes);
    net::HttpRequest request(Random&) const; // with a new boundary each time

private:
    struct Part {
        std::string head; // the headers of the part
        Bytes content;
    };
    std::string _url;
    std::vector<Part> _fields, _files; // the fields are sent first
};

}
