#include "WebPage.h"
#include "Shelf.h"
#include "base/Text.h"

namespace house {

namespace {

constexpr std::string_view page = R"(<!DOCTYPE html>
<html lang="{language}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>{title}</title>
<link rel="icon" href="/assets/images2/LeftHandRailIcons/iconVesperoll.webp">
<style>
html { height: 100%; background: #1B1B30 url(/assets/images2/Login/Coast.webp) center / cover }
body { min-height: 100%; margin: 0; display: grid; place-items: end center; font: 20px/1.5 "EB Garamond", Georgia, serif }
main { max-width: 26em; margin: 1.5em; padding: 1em 2em; border: 3px solid #D9A441; border-radius: 20px;
    text-align: center; text-wrap: balance; color: #F4F1DE; background: #1B1B30E0; box-shadow: 0 6px 24px #05091C }
h1 { margin: 0; font-size: 1.8em; font-weight: normal; color: #FFD166 }
b { overflow-wrap: anywhere; color: #FFE9A6 }
</style>
<main dir="auto">
<h1>{title}</h1>
<p>{address}</p>
<p>{close}</p>
</main>
</html>
)";

// The first of the reader's languages that the game has. Browsers begin with the one that is preferred.
std::string languageFor(const Shelf& shelf, std::string_view languages)
{
    while (!languages.empty()) {
        const std::string_view wanted = languages.substr(0, languages.find_first_of(",;"));
        const std::string language = shelf.languageOf(std::string(wanted));
        if (wanted.starts_with(language.substr(0, 2))) // otherwise it is English, because the game lacks this one
            return language;
        languages.remove_prefix(std::min(languages.find(','), languages.size()));
        languages.remove_prefix(std::min(languages.find_first_not_of(", "), languages.size()));
    }
    return "en";
}

}

Reply webPage(const Shelf& shelf, const Request& request)
{
    const std::string language = languageFor(shelf, *request.languages);
    const auto say = [&](const char* key) { return shelf.text("UI", key, language); };
    const std::string plain = replaced(replaced(request.host + "/" + request.path, "&", "&amp;"), "<", "&lt;");
    const std::pair<const char*, std::string> texts[]
        = {{"{language}", replaced(language, "_", "-")}, {"{title}", say("web_title")}, {"{close}", say("web_close")},
            {"{address}", replaced(say("web_address"), "{0}", "<b dir=\"ltr\">" + plain + "</b>")}};
    std::string html(page); // the address comes last, because nothing in it may be replaced
    for (const auto& [place, text] : texts)
        html = replaced(html, place, text);
    return {.type = "text/html; charset=utf-8", .body = Bytes(html)};
}

}
