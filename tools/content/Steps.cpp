#include "Steps.h"
#include "Packer.h"

pack::Outcome pack::packContent(const std::string& content, const std::string& made)
{
    const Step steps[] = {layouts, specs, texts, storeKey, copies, sounds, fonts, sheets, films, atlases, gathered, assets};
    return pack(content, made, steps);
}
