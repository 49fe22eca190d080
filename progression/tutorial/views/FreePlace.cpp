/*
 * Tries a grid of positions for a button and leaves it where it hides the least of the interface.
 * MoveToFreePlace first collects the rectangles of texts, controls and small images once, then
 * really moves the button to each candidate and measures its overlap with them. All rectangles are
 * in world space, so nodes with different parents can be compared.
 */
#include "progression/tutorial/views/FreePlace.h"

#include <array>
#include <limits>

#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"
#include "foundation/basic/Agent.h"

namespace {

// LocalRect's corners may swap places once a node is turned. Half a turn puts the first corner at
// the upper right, so sorting them again keeps width and height from becoming negative, which Area
// would count as 0.
Rect InWorld(const Node& node) {
    const Rect localRect = node.LocalRect();
    const Vector2 corner = node.WorldPoint({localRect.x, localRect.y, 0}).XY(),
                  opposite = node.WorldPoint({localRect.XMax(), localRect.YMax(), 0}).XY();
    const Vector2 min = LowCorner(corner, opposite), max = HighCorner(corner, opposite);  // it may be turned
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

float Area(const Rect& rect) { return std::max(rect.width, 0.0f) * std::max(rect.height, 0.0f); }

// The button's own label and images are left out; they move along with it and would add the same
// overlap everywhere.
std::vector<Rect> PlacesToKeepFree(Ptr<Node> except) {
    std::vector<Rect> places;
    const float screenArea = Area(InWorld(*Agent::windows()));
    const auto add = [&](Node& node, float largestShare) {
        const Rect place = InWorld(node);
        if (!node.IsUnder(except) && Area(place) < screenArea * largestShare) places.push_back(place);
    };
    // Parts of the screen. What is larger is a cover, or a mere background.
    constexpr float largestControl = 0.5f, largestIcon = 0.02f;
    for (const Ref<Text>& each : Agent::windows()->GetAllBelow<Text>())
        if (!each->GetText().empty()) add(*each->GetNode(), largestControl);
    for (const Ref<Selectable>& each : Agent::windows()->GetAllBelow<Selectable>())
        add(*each->GetNode(), largestControl);
    for (const Ref<Image>& each : Agent::windows()->GetAllBelow<Image>()) add(*each->GetNode(), largestIcon);
    return places;
}

// Places that overlap each other count once each, so a labelled control weighs more than a bare
// one.
float CoveredArea(const std::vector<Rect>& places, const Rect& cover) {
    float covered = 0;
    for (const Rect& place : places) covered += Area(place.Intersection(cover));
    return covered;
}

}  // namespace

void MoveToFreePlace(Ptr<Node> button) {
    constexpr float margin = 16, step = 16;
    constexpr std::array columns{1.0f, -1.0f, 0.0f};  // the right edge first
    // With pivot and anchors in the middle, the anchored position counts from the parent's centre,
    // and the same reach holds on both sides.
    button->SetPivot({0.5f, 0.5f});
    button->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    const std::vector<Rect> needed = PlacesToKeepFree(button);
    const Vector2 reach = (button->Parent()->Size() - button->Size()) / 2 - Vector2{margin, margin};
    Vector2 best;
    float leastCovered = std::numeric_limits<float>::max();
    // For a parent 1920 high and a button 100 high, reach.y is 894, and each column is tried at
    // 894, 878 and so on down to -882.
    for (float column : columns)
        for (float y = reach.y; y >= -reach.y; y -= step) {
            button->SetAnchoredPosition({column * reach.x, y});
            const float covered = CoveredArea(needed, InWorld(*button));
            // Only a strictly smaller overlap wins. Among equals the first one tried stays: the
            // right edge before the left, and higher before lower.
            if (covered >= leastCovered) continue;
            leastCovered = covered;
            best = button->AnchoredPosition();
        }
    button->SetAnchoredPosition(best);
}
