#include "records/SpecReference.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void SpecReference::describe(Describe<SpecReference>& c)
{
    c.field<&SpecReference::specClass>().family("dataModel.spec");
    c.field<&SpecReference::specId>();
}

}
