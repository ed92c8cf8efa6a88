#include "CardPlayer.h"
#include "Regatta.h"

namespace house {

namespace {

constexpr int lesson = 9999; // id of the tutorial table and of the tutorial

}

CardWish CardWish::read(const Value& row)
{
    CardWish wish{.guest = row["guest"].textOr(""), .dealer = row["dealer"].textOr(""), .next = row["next"].textOr("")};
    wish.guests(); // throws now if the cards are invalid
    for (const std::string* cards : {&wish.dealer, &wish.next})
        blackjack::readCards(*cards);
    return wish;
}

std::vector<blackjack::Cards> CardWish::guests() const
{
    constexpr std::string_view between = ", ";
    std::vector<blackjack::Cards> all;
    for (std::string_view left = guest; !left.empty();) {
        const size_t end = std::min(left.find(between), left.size());
        all.push_back(blackjack::readCards(left.substr(0, end)));
        left.remove_prefix(std::min(end + between.size(), left.size()));
    }
    return all;
}

Value CardPlayer::played() const
{
    return knowsTheGame ? Value::list({lesson}) : Value::list();
}

Value CardPlayer::tournament() const
{
    const auto* regatta = dynamic_cast<const blackjack::Regatta*>(table.get());
    if (!regatta || !regatta->isPaid()) // the last one is over: the guest may not want the next one
        return {};
    return Value::map(
        {{"gameSpecClass", "com.vuviruzuvoruz.rnx.data.TableSpec"}, {"gameSpecId", table->rules.id}, {"gameId", table->id}});
}

}
