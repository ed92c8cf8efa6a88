#include "display/text/Face.h"
#include "display/text/TextLayout.h"
#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

namespace display {

namespace {

bool isAscii(std::string_view text)
{
    return std::none_of(text.begin(), text.end(), [](char letter) { return letter & 0x80; });
}

// True for letters that are written from right to left, and for invisible characters that change the direction.
bool turnsDirection(UChar32 character)
{
    return (character >= 0x590 && character <= 0x8FF) || character == 0x200F || character == 0x202B || character == 0x202E
        || character == 0x2067 || (character >= 0xFB1D && character <= 0xFDFF) || (character >= 0xFE70 && character <= 0xFEFF)
        || (character >= 0x10800 && character <= 0x10FFF) || (character >= 0x1E800 && character <= 0x1EFFF);
}

// Marks, joiners and skin tones belong to the character before them.
bool isFollower(UChar32 character)
{
    return (U_GET_GC_MASK(character) & U_GC_M_MASK) || u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT)
        || u_hasBinaryProperty(character, UCHAR_EMOJI_MODIFIER);
}

struct Buffer {
    hb_buffer_t* const hb = hb_buffer_create();
    const hb_language_t language = hb_language_from_string("en", -1); // not the machine's: widths must be the same everywhere
    ~Buffer() { hb_buffer_destroy(hb); }
};

}

class TextLayout::Shaper {
public:
    Shaper(TextLayout& layout, Fonts& fonts)
        : _layout(layout)
        , _fonts(fonts)
        , _text(layout.text.text)
    {
    }

    void shape()
    {
        for (const TextStyle& style : _layout.text.styles)
            _layout._faces.push_back(&_fonts.face(style.font));
        _isAscii = isAscii(_text);
        _layout._hasRightToLeft = false;

        size_t begin = 0;
        while (true) {
            size_t end = std::min(_text.find('\n', begin), _text.size());
            Paragraph paragraph{_layout._clusters.size(), 0, 0};
            if (!_isAscii)
                paragraph.level = findLevels(begin, end);
            for (size_t place = begin; place < end;)
                place = shapeSpan(place, end);
            paragraph.end = _layout._clusters.size();
            _layout._paragraphs.push_back(paragraph);
            addLineEnd(end, paragraph.level);
            if (end == _text.size())
                return;
            begin = end + 1;
        }
    }

private:
    struct Item {
        size_t begin;
        const Face* face;
        uint8_t level;
        hb_script_t script;
    };

    // Adds the end of a line, or of the text. Its run gives an empty line its height.
    void addLineEnd(size_t at, uint8_t level)
    {
        size_t style = styleAt(at);
        if (_layout._runs.empty() || _layout._runs.back().style != style)
            _layout._runs.push_back({_layout._faces[style], uint32_t(style), level});
        _layout._clusters.push_back(
            {uint32_t(at), uint32_t(_layout._shaped.size()), uint32_t(_layout._runs.size() - 1), 0, Cluster::LineEnd, false});
    }

    // Fills _levels with the direction of each byte. Returns that of the paragraph, which depends on its first letter.
    uint8_t findLevels(size_t begin, size_t end)
    {
        _levels.clear();
        bool turns = false;
        std::u16string units;
        std::vector<uint32_t> places; // the byte position after each unit
        for (size_t place = begin; place < end;) {
            UChar32 character;
            U8_NEXT_UNSAFE(_text.data(), place, character);
            turns |= turnsDirection(character);
            if (U16_LENGTH(character) == 2)
                units += char16_t(U16_LEAD(character));
            units += char16_t(U16_LENGTH(character) == 2 ? U16_TRAIL(character) : character);
            places.resize(units.size(), uint32_t(place - begin));
        }
        if (!turns)
            return 0;
        _layout._hasRightToLeft = true;

        UErrorCode status = U_ZERO_ERROR;
        std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi(ubidi_open(), &ubidi_close);
        ubidi_setPara(bidi.get(), units.data(), int32_t(units.size()), UBIDI_DEFAULT_LTR, nullptr, &status);
        const UBiDiLevel* levels = ubidi_getLevels(bidi.get(), &status);
        if (U_FAILURE(status))
            return 0;
        for (size_t unit = 0; unit < units.size(); ++unit)
            _levels.resize(places[unit], levels[unit]);
        _levelsBegin = begin;
        return ubidi_getParaLevel(bidi.get());
    }

    size_t styleAt(size_t place)
    {
        const auto& spans = _layout.text.spans;
        while (_span + 1 < spans.size() && spans[_span + 1].begin <= place)
            ++_span;
        return spans[_span].style;
    }

    // Shapes the text from `begin` to the end of its style, or to the limit. Returns where it has ended.
    size_t shapeSpan(size_t begin, size_t limit)
    {
        size_t style = styleAt(begin);
        const auto& spans = _layout.text.spans;
        size_t end = _span + 1 < spans.size() ? std::min(limit, spans[_span + 1].begin) : limit;
        const Face& face = *_layout._faces[style];
        Item item{begin, &face, 0, HB_SCRIPT_LATIN};
        if (_isAscii && face.hasLatin()) {
            for (size_t tab; (tab = std::min(_text.find('\t', item.begin), end)) < end; item.begin = tab + 1) {
                shapeItem(item, tab, style);
                addTab(tab, style, 0);
            }
            shapeItem(item, end, style);
            return end;
        }

        item.script = HB_SCRIPT_COMMON;
        for (size_t place = begin; place < end;) {
            size_t at = place;
            UChar32 character;
            U8_NEXT_UNSAFE(_text.data(), place, character);
            uint8_t level = _levels.empty() ? 0 : _levels[at - _levelsBegin];
            if (character == '\t') {
                shapeItem(item, at, style);
                addTab(at, style, level);
                item = {place, &face, level, HB_SCRIPT_COMMON};
                continue;
            }
            if (at > item.begin && isFollower(character))
                continue;
            const Face& drawer = face.has(character) ? face : _fonts.faceFor(character, face, _layout.text.styles[style].font);
            hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
            if (script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN)
                script = item.script;
            bool isNew
                = &drawer != item.face || level != item.level || (script != item.script && item.script != HB_SCRIPT_COMMON);
            if (isNew) {
                shapeItem(item, at, style);
                item = {at, &drawer, level, script};
            }
            item.script = script;
        }
        shapeItem(item, end, style);
        return end;
    }

    void startRun(const Face& face, size_t style, uint8_t level)
    {
        if (!_layout._runs.empty()) {
            const Run& last = _layout._runs.back();
            if (last.face == &face && last.style == style && last.level == level)
                return;
        }
        _layout._runs.push_back({&face, uint32_t(style), level});
    }

    // A tab is as wide as four blanks.
    void addTab(size_t at, size_t style, uint8_t level)
    {
        const Face& face = *_layout._faces[style];
        hb_codepoint_t blank = 0;
        hb_font_get_nominal_glyph(face.shaper(), ' ', &blank);
        startRun(face, style, level);
        _layout._clusters.push_back({uint32_t(at), uint32_t(_layout._shaped.size()), uint32_t(_layout._runs.size() - 1),
            4 * hb_font_get_glyph_h_advance(face.shaper(), blank), Cluster::Blank, false});
    }

    void shapeItem(const Item& item, size_t end, size_t style)
    {
        if (end <= item.begin)
            return;
        thread_local Buffer buffer;
        hb_buffer_t* hb = buffer.hb;
        hb_buffer_clear_contents(hb);
        hb_buffer_add_utf8(hb, _text.data(), int(_text.size()), unsigned(item.begin), int(end - item.begin));
        bool isBackwards = item.level & 1;
        hb_buffer_set_direction(hb, isBackwards ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_script(hb, item.script == HB_SCRIPT_COMMON ? HB_SCRIPT_LATIN : item.script);
        hb_buffer_set_language(hb, buffer.language);

        const TextStyle& look = _layout.text.styles[style];
        // All digits have the same height, for amounts.
        std::array<hb_feature_t, 4> features{{{HB_TAG('l', 'n', 'u', 'm'), 1, 0, unsigned(-1)}}};
        unsigned count = 1;
        if (!look.kerning)
            features[count++] = {HB_TAG('k', 'e', 'r', 'n'), 0, 0, unsigned(-1)};
        if (look.letterSpacing != 0) { // no ligatures between letters that are spaced out
            features[count++] = {HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)};
            features[count++] = {HB_TAG('c', 'l', 'i', 'g'), 0, 0, unsigned(-1)};
        }
        hb_shape(item.face->shaper(), hb, features.data(), count);

        startRun(*item.face, style, item.level);
        unsigned length;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(hb, &length);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(hb, nullptr);
        // Glyphs come in their order on the screen, but clusters are stored in the order of the text.
        if (isBackwards) {
            for (unsigned last = length, first; last > 0; last = first) {
                for (first = last - 1; first > 0 && glyphs[first - 1].cluster == glyphs[last - 1].cluster;)
                    --first;
                addCluster(*item.face, glyphs, places, first, last);
            }
        } else {
            for (unsigned first = 0, last; first < length; first = last) {
                for (last = first + 1; last < length && glyphs[last].cluster == glyphs[first].cluster;)
                    ++last;
                addCluster(*item.face, glyphs, places, first, last);
            }
        }
    }

    void addCluster(
        const Face& face, const hb_glyph_info_t* glyphs, const hb_glyph_position_t* places, unsigned first, unsigned last)
    {
        uint32_t at = glyphs[first].cluster;
        bool isBlank = _text[at] == ' ';
        Cluster cluster{at, uint32_t(_layout._shaped.size()), uint32_t(_layout._runs.size() - 1), 0,
            isBlank ? Cluster::Blank : Cluster::Letter, false};
        for (unsigned glyph = first; glyph < last; ++glyph) {
            const hb_glyph_position_t& place = places[glyph];
            if (!isBlank)
                _layout._shaped.push_back({glyphs[glyph].codepoint, cluster.advance + place.x_offset, place.y_offset});
            cluster.advance += place.x_advance;
        }
        if (cluster.advance > 0)
            cluster.advance += face.extraAdvance();
        _layout._clusters.push_back(cluster);
    }

    TextLayout& _layout;
    Fonts& _fonts;
    const std::string& _text;
    bool _isAscii = true;
    std::vector<uint8_t> _levels; // of the present paragraph; empty if all of it is written from left to right
    size_t _levelsBegin = 0;
    size_t _span = 0;
};

void TextLayout::shape(Fonts& fonts)
{
    _faces.clear();
    _runs.clear();
    _clusters.clear();
    _shaped.clear();
    _paragraphs.clear();
    _places.clear();
    _hasBreaks = false;
    Shaper(*this, fonts).shape();
}

}
