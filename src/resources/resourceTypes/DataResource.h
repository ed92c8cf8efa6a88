#pragma once
#include "data/Xml.h"
#include "resources/resourceTypes/BaseResource.h"

namespace resources::resourceTypes {

// The unchanged content of a file.
class DataResource : public BaseResource {
public:
    const Bytes& data() const { return _data; }

protected:
    void initContent(const Contents&) override;

private:
    Bytes _data;
};

class BinaryDataResource : public DataResource { };

class JSONResource : public BaseResource {
public:
    const Value& data() const { return _data; }

protected:
    void initContent(const Contents&) override;

private:
    Value _data;
};

class XMLResource : public BaseResource {
public:
    const xml::Element& xml() const { return _xml; }

protected:
    void initContent(const Contents&) override;
    bool isKept() const override { return false; }

private:
    xml::Element _xml;
};

}
