/*
 * Collects words about size and position, such as topleft, 120x40 or 10,20, and turns them into
 * JSON fields without braces. Take changes the two axes, 0 for x and 1 for y, and the flags for
 * free and spare; a later word overwrites the side, size or offset of an earlier one. The methods
 * that write fields only read this state, so they are to be called once all words are in.
 */
#include "tools/pack/TemplatePlace.h"

#include <algorithm>

#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {

using PlaceSide = TemplatePlace::Side;
using PlaceExtent = TemplatePlace::Extent;

struct AnchorWord {
    std::string_view word;
    PlaceSide x, y;
};
// The y axis points up: Start is the bottom, End the top.
constexpr AnchorWord anchorWords[] = {
    {"topleft", PlaceSide::Start, PlaceSide::End},      {"top", PlaceSide::Middle, PlaceSide::End},
    {"topright", PlaceSide::End, PlaceSide::End},       {"left", PlaceSide::Start, PlaceSide::Middle},
    {"center", PlaceSide::Middle, PlaceSide::Middle},   {"right", PlaceSide::End, PlaceSide::Middle},
    {"bottomleft", PlaceSide::Start, PlaceSide::Start}, {"bottom", PlaceSide::Middle, PlaceSide::Start},
    {"bottomright", PlaceSide::End, PlaceSide::Start},
};

// Leaves the axis as it was if the text is no extent.
bool ReadExtent(std::string_view text, TemplatePlace::Axis& axis) {
    const std::optional<float> size = ParseNumber<float>(text);
    if (size)
        axis.extent = PlaceExtent::Fixed;
    else if (text == "*")
        axis.extent = PlaceExtent::Grows;
    else if (text == "?")
        axis.extent = PlaceExtent::Fits;
    else
        return false;
    axis.size = size.value_or(0);
    return true;
}

std::string PairField(const char* name, const float (&pair)[2]) {
    return Format("\"{0}\": [{1}, {2}]", name, pair[0], pair[1]);
}

// What a layout is told of one axis; -1: nothing.
struct ElementSize {
    float min = -1, preferred = -1, flexible = -1;
};

ElementSize SizeInLayout(PlaceExtent extent, float size, bool isAlong) {
    switch (extent) {
        case PlaceExtent::Fixed: return {size, size, 0};
        case PlaceExtent::Fits: return {-1, -1, 0};
        // Those that grow along a row or column share the room alike, whatever they show.
        case PlaceExtent::Grows: return {-1, isAlong ? 0.0f : -1.0f, 1};
        case PlaceExtent::NotSet: break;
    }
    return {};
}

}  // namespace

// False means that the word says nothing about a place. A failed attempt has to leave everything
// unchanged, as the expander goes on to try the word as a component.
bool TemplatePlace::Take(std::string_view word) {
    if (word == "free" || word == "fill") isFree = true;
    if (word == "fill") axes[0].extent = axes[1].extent = Extent::Grows;
    if (word == "spare") isSpare = true;
    if (word == "free" || word == "fill" || word == "spare") return true;
    return TakeAnchor(word) || (word.find(',') == word.npos ? TakeSize(word) : TakeOffset(word));
}

// A node in a corner lies over its row or column.
bool TemplatePlace::TakeAnchor(std::string_view word) {
    const auto anchor = std::ranges::find(anchorWords, word, &AnchorWord::word);
    if (anchor == std::end(anchorWords)) return false;
    axes[0].side = anchor->x;
    axes[1].side = anchor->y;
    if (anchor->x != Side::Middle && anchor->y != Side::Middle) isFree = true;
    return true;
}

bool TemplatePlace::TakeOffset(std::string_view word) {
    const size_t comma = word.find(',');
    const auto x = ParseNumber<float>(word.substr(0, comma)), y = ParseNumber<float>(word.substr(comma + 1));
    if (!x || !y) return false;
    axes[0].offset = *x;
    axes[1].offset = *y;
    isFree = true;
    return true;
}

bool TemplatePlace::TakeSize(std::string_view word) {
    // The comparison is the index: w120 sets axis 0, h40 sets axis 1, and the other axis stays as
    // it is.
    if (word.starts_with('w') || word.starts_with('h')) return ReadExtent(word.substr(1), axes[word[0] == 'h']);
    const size_t by = word.find('x');
    // Works on copies, so that 120xabc doesn't leave a width behind. A single extent is for both
    // axes: 40 means 40x40, while *x40 is 40 high and grows in width.
    Axis x = axes[0], y = axes[1];
    if (!ReadExtent(word.substr(0, by), x) || !ReadExtent(by == word.npos ? word : word.substr(by + 1), y))
        return false;
    axes[0] = x;
    axes[1] = y;
    return true;
}

// Without a size it is as large as its parent; at an edge, as large as what it shows.
TemplatePlace::Extent TemplatePlace::ExtentAlone(int axis) const {
    if (axes[axis].extent != Extent::NotSet) return axes[axis].extent;
    return axes[axis].side == Side::Middle ? Extent::Grows : Extent::Fits;
}

// It has 0 - x, as -x would write 0 as -0.
std::string TemplatePlace::NodeFields() const {
    float min[2], max[2], pivot[2], position[2], size[2];
    for (int i = 0; i < 2; ++i) {
        const Axis& axis = axes[i];
        // Anchors at both ends make the size relative to the parent's: an offset of 10 gives a
        // size of -20.
        if (ExtentAlone(i) == Extent::Grows) {
            min[i] = position[i] = 0;
            max[i] = 1;
            pivot[i] = 0.5f;
            size[i] = 0 - 2 * axis.offset;  // a margin at both ends
        } else {
            // The side's number is halved to get the anchor, so 0, 1 and 2 give 0, 0.5 and 1;
            // renumbering the enum would move the nodes.
            min[i] = max[i] = pivot[i] = static_cast<float>(axis.side) / 2;
            // At the far end an offset counts inwards: topright 10,20 gives the position -10, -20
            // and topleft 10,20 gives 10, -20.
            position[i] = axis.side == Side::End ? 0 - axis.offset : axis.offset;
            size[i] = axis.size;
        }
    }
    return "\"fill\": false, " + PairField("anchorMin", min) + ", " + PairField("anchorMax", max) + ", " +
           PairField("pivot", pivot) + ", " + PairField("anchoredPosition", position) + ", " + PairField("size", size);
}

std::string TemplatePlace::FitterFields() const {
    // With top alone, x is in the middle and grows, so only the height is fitted: width Free,
    // height Preferred.
    const bool wide = ExtentAlone(0) == Extent::Fits, high = ExtentAlone(1) == Extent::Fits;
    if (!wide && !high) return "";
    return Format(R"("width": "{0}", "height": "{1}")", wide ? "Preferred" : "Free", high ? "Preferred" : "Free");
}

std::string TemplatePlace::ElementFields(Arrangement parentLayout) const {
    if (isFree) return "\"ignored\": true";
    if (parentLayout == Arrangement::Grid) return "";
    float min[2], preferred[2], flexible[2];
    for (int i = 0; i < 2; ++i) {
        const bool isAlong = parentLayout == (i == 0 ? Arrangement::Row : Arrangement::Column);
        // The word spare overrides a given size only along the layout: 40 spare in a row grows in
        // width and stays 40 high.
        const ElementSize size =
            SizeInLayout(isSpare && isAlong ? Extent::Grows : axes[i].extent, axes[i].size, isAlong);
        min[i] = size.min;
        preferred[i] = size.preferred;
        flexible[i] = size.flexible;
    }
    // This also goes for a root, whose parentLayout is None.
    if (axes[0].extent == Extent::NotSet && parentLayout != Arrangement::Row) flexible[0] = 1;  // as wide as its column
    return PairField("min", min) + ", " + PairField("preferred", preferred) + ", " + PairField("flexible", flexible);
}
