#include "display/text/TextLayout.h"
#include "display/text/Borders.h"
#include "display/text/Face.h"
#include <unicode/ubidi.h>

namespace display {

namespace {

// For rounding errors: a text in a box of exactly its own width must not wrap.
constexpr double tolerance = 1e-3;

}

double TextLayout::widthOf(const Cluster& cluster) const
{
    if (cluster.kind == Cluster::LineEnd || cluster.advance == 0) // the marks around names in Arabic are no letters
        return 0;
    const Run& run = _runs[cluster.run];
    const TextStyle& style = text.styles[run.style];
    return cluster.advance * style.size / run.face->units() + style.letterSpacing;
}

void TextLayout::findBreaks()
{
    if (std::exchange(_hasBreaks, true))
        return;
    std::vector<uint32_t> places = borders(text.text, Border::Line);
    auto place = places.begin();
    for (Cluster& cluster : _clusters) {
        while (place != places.end() && *place < cluster.at)
            ++place;
        cluster.mayBreakBefore = place != places.end() && *place == cluster.at;
    }
}

void TextLayout::flow(const Flow& flow)
{
    _lines.clear();
    _glyphs.clear();
    for (const Paragraph& paragraph : _paragraphs)
        breakParagraph(paragraph, flow);

    _width = 0;
    for (const Line& line : _lines)
        _width = std::max(_width, flow.leftMargin + line.left + line.width + flow.rightMargin);
    double box = isSet(flow.width) ? flow.width : _width;
    double top = 0;
    for (Line& line : _lines) {
        line.top = top;
        top = line.top + line.height + flow.leading;
        align(line, flow, box);
        walk(line, [&](size_t place, double left, double) {
            const Cluster& cluster = _clusters[place];
            const Run& run = _runs[cluster.run];
            double scale = text.styles[run.style].size / run.face->units();
            for (uint32_t glyph = cluster.glyph; glyph < _clusters[place + 1].glyph; ++glyph) {
                const ShapedGlyph& shaped = _shaped[glyph];
                _glyphs.push_back(
                    {shaped.id, cluster.run, float(left + shaped.x * scale), float(line.baseline() - shaped.y * scale)});
            }
        });
    }
    _height = _lines.back().top + _lines.back().height;
}

void TextLayout::breakParagraph(const Paragraph& paragraph, const Flow& flow)
{
    double room = flow.width - flow.leftMargin - flow.rightMargin, indent = flow.indent;
    size_t begin = paragraph.begin;
    if (flow.wordWrap && isSet(room)) {
        size_t lastBreak = begin;
        double width = 0, widthAtBreak = 0;
        for (size_t place = begin; place < paragraph.end; ++place) {
            const Cluster& cluster = _clusters[place];
            if (cluster.mayBreakBefore && place > begin) {
                lastBreak = place;
                widthAtBreak = width;
            }
            double added = widthOf(cluster);
            double spacing = text.styles[_runs[cluster.run].style].letterSpacing; // does not count behind the last letter
            if (cluster.kind != Cluster::Blank && place > begin && indent + width + added - spacing > room + tolerance) {
                if (!_hasBreaks) { // most texts fit and need no search for breaks
                    findBreaks();
                    return breakParagraph(paragraph, flow);
                }
                // A word that is longer than a line is cut at the line's end.
                size_t end = lastBreak > begin ? lastBreak : place;
                addLine(paragraph, begin, end, true, indent);
                width -= lastBreak > begin ? widthAtBreak : width;
                begin = lastBreak = end;
                indent = 0;
            }
            width += added;
        }
    }
    addLine(paragraph, begin, paragraph.end, false, indent);
}

void TextLayout::addLine(const Paragraph& paragraph, size_t begin, size_t end, bool isWrapped, double indent)
{
    Line line{.begin = begin, .end = end, .left = indent, .level = paragraph.level, .isWrapped = isWrapped};
    double descent = 0;
    uint32_t lastRun = uint32_t(-1);
    // An empty line gets the height of its line end.
    for (size_t place = begin; place < std::max(end, begin + 1); ++place) {
        const Cluster& cluster = _clusters[place];
        line.width += widthOf(cluster);
        if (std::exchange(lastRun, cluster.run) == cluster.run)
            continue;
        // Characters that come from another font don't change the line's height.
        uint32_t index = _runs[cluster.run].style;
        double scale = text.styles[index].size / _faces[index]->units();
        line.ascent = std::max(line.ascent, _faces[index]->ascent() * scale);
        descent = std::max(descent, _faces[index]->descent() * scale);
    }
    line.height = line.ascent + descent;

    size_t last = end;
    while (isWrapped && last > begin && _clusters[last - 1].kind == Cluster::Blank)
        line.hanging += widthOf(_clusters[--last]);
    line.width -= line.hanging;
    if (last > begin)
        line.width -= text.styles[_runs[_clusters[last - 1].run].style].letterSpacing;
    _lines.push_back(line);
}

void TextLayout::align(Line& line, const Flow& flow, double box) const
{
    TextAlign align = flow.align;
    for (const StyledText::Alignment& other : text.alignments)
        if (other.begin <= _clusters[line.begin].at)
            align = other.align.value_or(flow.align);

    line.left += flow.leftMargin;
    double rest = box - flow.rightMargin - line.left - line.width;
    if (align == TextAlign::Center) {
        line.left += rest / 2;
    } else if (align == TextAlign::Right) {
        line.left += rest;
    } else if (align == TextAlign::Justify && line.isWrapped && rest > 0) {
        size_t end = line.end, blanks = 0;
        while (end > line.begin && _clusters[end - 1].kind == Cluster::Blank)
            --end;
        for (size_t place = line.begin; place < end; ++place)
            blanks += _clusters[place].kind == Cluster::Blank;
        if (blanks) {
            line.stretch = rest / double(blanks);
            line.width += rest;
        }
    }
}

template <class Each> void TextLayout::walk(const Line& line, Each each) const
{
    double left = line.left;
    auto step = [&](size_t place) {
        double width = widthOf(_clusters[place]) + (_clusters[place].kind == Cluster::Blank ? line.stretch : 0);
        each(place, left, width);
        left += width;
    };
    if (!_hasRightToLeft) {
        for (size_t place = line.begin; place < line.end; ++place)
            step(place);
        return;
    }

    size_t hanging = line.end;
    while (line.isWrapped && hanging > line.begin && _clusters[hanging - 1].kind == Cluster::Blank)
        --hanging;
    std::vector<size_t> begins;
    std::vector<uint8_t> levels;
    for (size_t place = line.begin; place < line.end; ++place) {
        // Blanks at the end of a line have the paragraph's direction.
        uint8_t level = place >= hanging ? line.level : _runs[_clusters[place].run].level;
        if (!levels.empty() && levels.back() == level)
            continue;
        begins.push_back(place);
        levels.push_back(level);
    }
    std::vector<int32_t> order(levels.size());
    ubidi_reorderVisual(levels.data(), int32_t(levels.size()), order.data());
    begins.push_back(line.end);
    if (line.level & 1)
        left -= line.hanging;
    for (int32_t piece : order) {
        if (levels[piece] & 1) {
            for (size_t place = begins[piece + 1]; place > begins[piece];)
                step(--place);
        } else {
            for (size_t place = begins[piece]; place < begins[piece + 1]; ++place)
                step(place);
        }
    }
}

std::vector<TextLayout::Underline> TextLayout::underlines() const
{
    std::vector<Underline> underlines;
    if (std::none_of(text.styles.begin(), text.styles.end(), [](const TextStyle& style) { return style.underline; }))
        return underlines;
    for (const Line& line : _lines) {
        uint32_t lastStyle = uint32_t(-1);
        walk(line, [&](size_t place, double left, double width) {
            uint32_t index = _runs[_clusters[place].run].style;
            const TextStyle& style = text.styles[index];
            bool goesOn = std::exchange(lastStyle, index) == index;
            if (!style.underline || left + width > line.left + line.width + tolerance + style.letterSpacing)
                return; // blanks beyond the line's end aren't underlined
            double scale = style.size / _faces[index]->units();
            if (goesOn && !underlines.empty())
                underlines.back().width += width;
            else
                underlines.push_back({left, width, line.baseline() + _faces[index]->underline() * scale,
                    _faces[index]->underlineThickness() * scale, style.color});
        });
    }
    return underlines;
}

double TextLayout::widthAt(const Flow& flow, double size) const
{
    double longest = 0;
    for (const Paragraph& paragraph : _paragraphs) {
        double width = flow.indent, spacing = 0;
        for (size_t place = paragraph.begin; place < paragraph.end; ++place) {
            if (_clusters[place].advance == 0)
                continue;
            const Run& run = _runs[_clusters[place].run];
            const TextStyle& style = text.styles[run.style];
            spacing = style.letterSpacing;
            width += _clusters[place].advance * (isSet(size) ? size : style.size) / run.face->units() + spacing;
        }
        longest = std::max(longest, flow.leftMargin + width - spacing + flow.rightMargin);
    }
    return longest;
}

const std::vector<uint32_t>& TextLayout::places() const
{
    if (_places.empty())
        _places = borders(text.text, Border::Character);
    return _places;
}

// The character positions that a cluster covers. A ligature has several characters.
std::pair<size_t, size_t> TextLayout::placesOf(size_t cluster) const
{
    const std::vector<uint32_t>& starts = places();
    auto first = std::lower_bound(starts.begin(), starts.end(), _clusters[cluster].at);
    uint32_t end = cluster + 1 < _clusters.size() ? _clusters[cluster + 1].at : uint32_t(text.text.size());
    return {first - starts.begin(), std::lower_bound(first, starts.end(), end) - starts.begin()};
}

size_t TextLayout::characters() const
{
    return text.text.empty() ? 0 : places().size() - 1;
}

Rect TextLayout::caret(size_t place) const
{
    const std::vector<uint32_t>& starts = places();
    place = std::min(place, characters());
    uint32_t at = starts[place];
    auto isBehind = [](uint32_t byte, const Cluster& cluster) { return byte < cluster.at; };
    size_t index = std::upper_bound(_clusters.begin(), _clusters.end(), at, isBehind) - _clusters.begin() - 1;
    auto below = std::upper_bound(
        _lines.begin(), _lines.end(), index, [](size_t cluster, const Line& line) { return cluster < line.begin; });
    const Line& line = *std::prev(below);

    // After the last character of a line, the caret is at the line's end.
    bool isEnd = index >= line.end;
    size_t neighbour = isEnd ? line.end - 1 : index;
    double x = line.left;
    if (line.end > line.begin)
        walk(line, [&](size_t cluster, double left, double width) {
            if (cluster != neighbour)
                return;
            auto [first, last] = placesOf(cluster);
            double share = isEnd ? 1 : last > first ? double(place - first) / double(last - first) : 0;
            x = left + width * (_runs[_clusters[cluster].run].level & 1 ? 1 - share : share);
        });
    return {x, line.top, 0, line.height};
}

size_t TextLayout::placeAt(Point point) const
{
    auto line = _lines.begin();
    while (std::next(line) != _lines.end() && point.y >= std::next(line)->top)
        ++line;
    point.x = std::clamp(point.x, -1e9, 1e9); // infinite values mean the ends of the line
    size_t nearest = placesOf(line->begin).first;
    double distance = std::numeric_limits<double>::infinity();
    walk(*line, [&](size_t cluster, double left, double width) {
        double away = std::max({left - point.x, point.x - left - width, 0.});
        if (away >= distance)
            return;
        distance = away;
        double share = width > 0 ? std::clamp((point.x - left) / width, 0., 1.) : 0;
        if (_runs[_clusters[cluster].run].level & 1)
            share = 1 - share;
        auto [first, last] = placesOf(cluster);
        nearest = first + size_t(std::lround(share * double(last - first)));
    });
    // The position after the blank that ends a wrapped line already belongs to the next line.
    if (line->isWrapped && nearest > placesOf(line->begin).first && nearest == placesOf(line->end).first)
        --nearest;
    return std::min(nearest, characters());
}

std::vector<Rect> TextLayout::boxes(size_t begin, size_t end) const
{
    std::vector<Rect> found;
    for (const Line& line : _lines) {
        if (placesOf(line.end).first <= begin || placesOf(line.begin).first >= end)
            continue;
        walk(line, [&](size_t cluster, double left, double width) {
            auto [first, last] = placesOf(cluster);
            if (first >= end || last <= begin)
                return;
            // A part of a ligature gets its share of the width.
            double from = double(std::max(begin, first) - first) / double(last - first);
            double to = double(std::min(end, last) - first) / double(last - first);
            if (_runs[_clusters[cluster].run].level & 1)
                std::tie(from, to) = std::pair(1 - to, 1 - from);
            Rect box{left + from * width, line.top, (to - from) * width, line.height};
            if (!found.empty() && found.back().y == box.y && std::abs(found.back().right() - box.x) < tolerance)
                found.back().width += box.width;
            else
                found.push_back(box);
        });
    }
    return found;
}

}
