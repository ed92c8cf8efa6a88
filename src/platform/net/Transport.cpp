#include "net/Transport.h"

namespace net {

std::vector<Transport::News> Transport::takeNews()
{
    if (!_hasNews)
        return {};
    std::lock_guard lock(_mutex);
    _hasNews = false;
    return std::exchange(_news, {});
}

void Transport::answered(int call, int status, std::vector<Header> headers, std::shared_ptr<const Inflow> inflow)
{
    std::lock_guard lock(_mutex);
    _news.push_back({News::Head, call, {.status = status, .headers = std::move(headers), .inflow = std::move(inflow)}});
    _hasNews = true;
}

void Transport::loaded(int call, uint64_t bytes, uint64_t total)
{
    std::lock_guard lock(_mutex);
    auto known = std::find_if(
        _news.begin(), _news.end(), [&](const News& news) { return news.call == call && news.kind == News::Progress; });
    if (known == _news.end())
        known = _news.insert(known, {News::Progress, call, {}});
    known->answer.bytesLoaded = bytes;
    known->total = total;
    _hasNews = true;
}

void Transport::ended(int call, HttpAnswer answer)
{
    std::lock_guard lock(_mutex);
    _news.push_back({News::End, call, std::move(answer)});
    _hasNews = true;
}

}
