#include "resources/resourceTypes/DataResource.h"

namespace resources::resourceTypes {

void DataResource::initContent(const Contents& contents)
{
    _data = contents[0];
    confirmLoaded();
}

void JSONResource::initContent(const Contents& contents)
{
    _data = readJson(contents[0]);
    confirmLoaded();
}

void XMLResource::initContent(const Contents& contents)
{
    _xml = xml::read(contents[0].text());
    confirmLoaded();
}

}
