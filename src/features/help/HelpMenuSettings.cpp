#include "help/HelpMenuSettings.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void HelpMenuEntry::describe(Describe<HelpMenuEntry>& c)
{
    c.fields<&HelpMenuEntry::label, &HelpMenuEntry::page, &HelpMenuEntry::url>();
}

void HelpMenuSettings::describe(Describe<HelpMenuSettings>& c)
{
    c.base<BaseSpec>();
    c.fields<&HelpMenuSettings::helpEntries>();
}

}
