#include "CardPlayer.h"
#include "Table.h"

namespace house {

namespace {

constexpr int lesson = 9999; // id of the tutorial table and of the tutorial

}

CardWish CardWish::read(const Value& row)
{
    CardWish wish{.guest = row["guest"].textOr(""), .dealer = row["dealer"].textOr(""), .next = row["next"].textOr("")};
    for (const std::string* cards : {&wish.guest, &wish.dealer, &wish.next})
        blackjack::readCards(*cards); // throws now if the cards are invalid
    return wish;
}

Value CardPlayer::played() const
{
    return knowsTheGame ? Value::list({lesson}) : Value::list();
}

Value CardPlayer::tournament() const
{
    if (!table || !table->rules.isTournament)
        return {};
    return Value::map(
        {{"gameSpecClass", "com.vuviruzuvoruz.rnx.data.TableSpec"}, {"gameSpecId", table->rules.id}, {"gameId", table->id}});
}

}
