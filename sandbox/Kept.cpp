#include "Kept.h"
#include "base/Error.h"

namespace house {

namespace {

thread_local Kept* made = nullptr; // the object that is being constructed

}

Kept::Kept()
{
    made = this;
}

void Kept::areMade()
{
    if (made == this)
        made = nullptr;
}

void Kept::add(Member member)
{
    if (!made)
        return;
    for (const Member& other : made->_members) {
        if (std::string_view(other.name) == member.name)
            throw Error("two members of one are kept as " + std::string(member.name));
    }
    made->_members.push_back(member);
}

Value Kept::keep() const
{
    Value all = Value::map();
    for (const Member& member : _members)
        all.set(member.name, member.write(member.place));
    return all;
}

void Kept::bringBack(const Value& book)
{
    for (const Member& member : _members) {
        if (book.has(member.name))
            member.read(book[member.name], member.place);
    }
}

}
