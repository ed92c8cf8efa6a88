#include "base/TreeBuilder.h"
#include "base/Row.h"

void TreeBuilder::closeOver(size_t taken, Value made)
{
    _pile.resize(_pile.size() - taken);
    _pile.push_back(std::move(made));
}

void TreeBuilder::makeList(size_t count)
{
    Value list = Value::list();
    if (count > 0) {
        ListRow* row = ListRow::make(count);
        list = Value(Value::Kind::List, row);
        row->add(std::make_move_iterator(_pile.end() - count), std::make_move_iterator(_pile.end()));
    }
    closeOver(count, std::move(list));
}

void TreeBuilder::makeMap(size_t count)
{
    Value map = Value::map();
    if (count > 0) {
        MapRow* row = MapRow::make(count);
        map = Value(Value::Kind::Map, row);
        for (auto key = _pile.end() - ptrdiff_t(2 * count); key != _pile.end(); key += 2) {
            uint32_t place = row->index.find(key->text(), row->size(), keysOf(*row));
            if (place != KeyIndex::absent) {
                row->begin()[place].value = std::move(key[1]);
                continue;
            }
            row->add({Value::Key(std::move(key[0])), std::move(key[1])});
            row->index.added(row->size(), keysOf(*row));
        }
    }
    closeOver(2 * count, std::move(map));
}

Value TreeBuilder::take()
{
    Value last = std::move(_pile.back());
    _pile.pop_back();
    return last;
}
