#pragma once
#include "net/Http.h"

class Random;

namespace service {

// A form with files, as browsers upload it.
class MultipartFormDataRequestBuilder {
public:
    explicit MultipartFormDataRequestBuilder(std::string url = {})
        : _url(std::move(url))
    {
    }
    // Names must be plain: one with a line break would begin a header of its own, and throws DataError.
    MultipartFormDataRequestBuilder& withField(std::string name, std::string value);
    MultipartFormDataRequestBuilder& withFile(std::string name, std::string filename, std::string mimeType, Bytes);
    net::HttpRequest request(Random&) const; // with a new boundary each time

private:
    struct Part {
        std::string head; // its headers
        Bytes content;
    };
    std::string _url;
    std::vector<Part> _fields, _files; // fields go first
};

}
