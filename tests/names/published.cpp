#include "app/Features.h"
#include "display/Display.h"
#include "kit/Forward.h"
#include "support/TestKernel.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sstream>

// Answers, layouts and timelines name classes and their members; unknown names are skipped silently. So a published name must
// never change. The lists in this folder contain all published names, one list for each package. Run this test with PUBLISH=1 to
// add new names when a feature is ready, before data use them.

namespace {

// Everything that registers classes.
const std::vector<void (*)(Kernel&)> installs = [] {
    std::vector<void (*)(Kernel&)> all{display::installDisplay, kit::installKit};
    all.insert(all.end(), features::all().begin(), features::all().end());
    return all;
}();

const std::filesystem::path folder = "tests/names";

using Classes = std::map<std::string, const Class*>;
using Names = std::map<std::string, std::set<std::string>>; // by class: "<" and its base, "=" and aliases, fields, operations()

Classes describedBy(const Registry& registry)
{
    Classes classes;
    for (const Class* each : registry.all()) {
        for (; each; each = each->base())
            classes[each->name()] = each;
    }
    return classes;
}

bool has(const Class& described, const std::string& name)
{
    auto aliases = described.aliases();
    if (name[0] == '<')
        return described.base() && described.base()->name() == name.substr(1);
    if (name[0] == '=')
        return std::find(aliases.begin(), aliases.end(), name.substr(1)) != aliases.end();
    if (name.back() == ')')
        return described.operation(name.substr(0, name.size() - 2));
    return described.field(name);
}

// The names that a class adds to its base.
std::set<std::string> namesOf(const Class& described)
{
    std::set<std::string> names;
    for (std::string_view alias : described.aliases())
        names.insert("=" + std::string(alias));
    for (const Field& field : described.fields())
        names.insert(std::string(field.name()));
    for (const Operation& operation : described.operations())
        names.insert(std::string(operation.name()) + "()");
    if (const Class* base = described.base()) {
        std::erase_if(names, [&](const std::string& name) { return name[0] != '=' && has(*base, name); });
        names.insert("<" + base->name());
    }
    return names;
}

Names published()
{
    Names names;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".txt")
            continue;
        std::ifstream lines(file.path());
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string name, member;
            words >> name;
            for (auto& members = names[name]; words >> member;)
                members.insert(member);
        }
    }
    return names;
}

void publish(const Names& names)
{
    std::map<std::string, std::string> files;
    for (const auto& [name, members] : names) {
        std::string& file = files[name.substr(0, name.find('.') == name.npos ? 0 : name.rfind('.'))];
        file += name;
        for (const std::string& member : members)
            file += " " + member;
        file += "\n";
    }
    for (const auto& [package, text] : files)
        std::ofstream(folder / ((package.empty() ? "none" : package) + ".txt")) << text;
}

}

TEST(DataNames, StayForGood)
{
    TestKernel kernel;
    for (auto install : installs)
        install(kernel);
    const Classes classes = describedBy(kernel.classes);
    Names names = published();
    for (const auto& [name, members] : names) {
        if (!classes.contains(name)) {
            ADD_FAILURE() << "data still name " << name;
            continue;
        }
        for (const std::string& member : members)
            EXPECT_TRUE(has(*classes.at(name), member)) << "data still name " << member << " of " << name;
    }

    int unpublished = 0;
    for (const auto& [name, described] : classes) {
        for (const std::string& member : namesOf(*described))
            unpublished += names[name].insert(member).second;
    }
    if (std::getenv("PUBLISH"))
        publish(names);
    else if (unpublished > 0)
        std::cout << unpublished << " data names are not published yet\n";
}

// A class whose description doesn't name its base hides all inherited names. Only classes that describe nothing may do that.
TEST(DataNames, AreTakenOverFromEveryBase)
{
    TestKernel kernel;
    for (auto install : installs)
        install(kernel);
    const Classes classes = describedBy(kernel.classes);
    for (const auto& [name, described] : classes) {
        for (const auto& [baseName, base] : classes) {
            if (described->fields().empty() || !described->isA(*base))
                continue;
            for (const Field& field : base->fields())
                EXPECT_TRUE(described->field(field.name()))
                    << name << " does not take over " << field.name() << " of " << baseName;
        }
    }
}
