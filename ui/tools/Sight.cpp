/*
 * Takes stock of what the screen shows, so that tests can find things, tap them and look for
 * faults. The constructor walks through the canvases once and stores a Thing for each active node,
 * sorted from back to front, with its rectangles in pixels, its words and its window. The searches
 * return pointers into that list, front things first, and the AimAt functions turn them into a
 * point to tap or a reason why there is none. Faults and FaintTexts go through the same list. Many
 * checks walk from a Thing's address to the end of the list to find what lies in front of it, so
 * they need elements of the list, never copies. After the screen has changed, a new Sight is
 * needed.
 */
#include "ui/tools/Sight.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/assets/Bind.h"
#include "engine/core/Sort.h"
#include "engine/device/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/object/Stage.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Image.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/text/InputField.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/controls/UIHotImage.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "ui/style/StyledButton.h"
#include "ui/tools/PictureFaults.h"

namespace {

using Thing = Sight::Thing;

Rect WholeScreen() { return {0, 0, Screen::Size().x, Screen::Size().y}; }
// Three pixels on a screen 640 wide, about five on one 1080 wide.
float Slack() { return Screen::Size().x / 640 * 3; }  // tolerance in pixels
bool IsEmpty(const Rect& rect) { return rect.width <= 0 || rect.height <= 0; }

bool Holds(const Rect& outer, const Rect& inner) {
    // The inner rectangle may stick out by the tolerance on each side, so rounding doesn't decide.
    return inner.x >= outer.x - Slack() && inner.y >= outer.y - Slack() && inner.XMax() <= outer.XMax() + Slack() &&
           inner.YMax() <= outer.YMax() + Slack();
}

Rect Around(const std::vector<Vector2>& points) {
    if (points.empty()) return {};
    Vector2 min = points[0], max = min;
    for (const Vector2& each : points) {
        min = LowCorner(min, each);
        max = HighCorner(max, each);
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

std::vector<Vector2> InPixels(Node& node, std::vector<Vector2> localPoints) {
    // Without a camera, world positions are taken as pixels already.
    const Ptr<Camera> camera = Canvas::Of(&node)->Root()->GetCamera();
    for (Vector2& point : localPoints) {
        const Vector3 world = node.WorldPoint({point.x, point.y, 0});
        point = camera ? camera->WorldToScreen(world).XY() : world.XY();
    }
    return localPoints;
}

Rect InPixels(Node& node, const Rect& local) {
    // All four corners are converted, as a turned node's corners may lie farther out than the two
    // that span its rectangle. The result is the upright rectangle around them.
    return Around(InPixels(node, {local.Min(), local.Max(), {local.x, local.YMax()}, {local.XMax(), local.y}}));
}

// How many pixels a unit of the node takes, across and up.
Vector2 ScaleOf(Node& node) {
    // Measured over a long distance and divided again, so rounding of the positions hardly counts.
    // As lengths are taken, a turned node gives the same scale.
    constexpr float far = 100;
    const std::vector<Vector2> points = InPixels(node, {{0, 0}, {far, 0}, {0, far}});
    return Vector2{(points[1] - points[0]).Length(), (points[2] - points[0]).Length()} / far;
}

bool IsLabel(const Thing& thing) { return !thing.words.empty(); }

std::string FaultNameOf(const Thing& thing) {
    const std::string path = thing.node->Path(thing.window ? thing.window->Parent() : nullptr);
    return IsLabel(thing) ? Format("\"{0}\" ({1})", thing.words, path) : path;
}

}  // namespace

// ---- what is there ----

namespace {

constexpr float faintAlpha = 0.05f, opaqueAlpha = 0.9f;
constexpr float lineMargin = 0.2f;  // of a line's height, above and below its letters
// Stands for "not clipped": LookAt compares with it and then leaves the rectangle as it is.
constexpr Rect everywhere{-1e6f, -1e6f, 2e6f, 2e6f};

// Some cameras draw into a picture.
bool IsOnScreen(Canvas& canvas) {
    const Ptr<Camera> camera = canvas.GetCamera();
    return !camera || (camera->IsOn() && !camera->Target);
}

Rect LettersOf(Text& text) {
    const TextLayout& layout = text.GetLayout();
    std::vector<Vector2> points;
    for (int i = 0; i < layout.VisibleCount(); ++i) {
        const TextLayout::Unit& unit = layout.Units()[i];
        const TextLayout::Line& line = layout.Lines()[unit.line];
        if (unit.width <= 0) continue;
        // y falls from line to line. For a line with its top at 0 and a height of 30, the letters
        // are taken to reach from -6 down to -24.
        points.push_back({unit.x, line.top - line.height * lineMargin});
        points.push_back({unit.x + unit.width, line.top - line.height * (1 - lineMargin)});
    }
    // What is typed may be longer than its field, so only the part within the text's own rectangle
    // counts.
    const bool isTypedInto = text.GetNode()->GetAbove<InputField>() != nullptr;
    return isTypedInto ? Around(points).Intersection(text.GetNode()->LocalRect()) : Around(points);
}

void RemoveTags(std::string& words, std::string_view beginning) {
    // The search starts over after each removal. A tag that is never closed by '>' stays in the
    // words, and the return keeps it from being found forever.
    for (size_t start = words.find(beginning); start != words.npos; start = words.find(beginning)) {
        const size_t end = words.find('>', start);
        if (end == words.npos) return;
        words.erase(start, end + 1 - start);
    }
}

std::string WithoutMarkup(std::string words) {
    // The beginnings without '>' also match tags with a value: "<color=#ff0000>Mail</color>"
    // becomes "Mail".
    for (const char* tag : {"<color", "</color", "<i>", "</i>", "<b>", "</b>", "<quad"}) RemoveTags(words, tag);
    return words;
}

std::string WordsOf(const Text& text) {
    return Replaced(text.HasMarkup() ? WithoutMarkup(text.GetText()) : text.GetText(), TagBreaker, "");
}

bool LacksPicture(const Graphic& graphic) {
    const auto* image = dynamic_cast<const Image*>(&graphic);
    const auto* raw = dynamic_cast<const RawImage*>(&graphic);
    // With a colour of its own, an image without a picture is a plain area and lacks nothing.
    return graphic.GetColor() == Color() && ((image && !image->ShownSprite()) || (raw && !raw->GetTexture()));
}

// Images in views stay invisible until they have a picture.
bool StaysAwayWithoutPicture(const Graphic& graphic) {
    return dynamic_cast<const AdvancedImage*>(&graphic) || dynamic_cast<const UIHotImage*>(&graphic);
}

// What can be seen of it, and its words.
void TakeLook(Thing& thing, const Ptr<Graphic>& graphic, float alpha) {
    // The groups above, the graphic's colour and its own drawn alpha multiply; if one of them is
    // near zero, nothing is seen.
    const float drawn = alpha * graphic->GetColor().a * graphic->DrawnAlpha();
    const Ptr<Text> text = Cast<Text>(graphic);
    const bool isEmpty = LacksPicture(*graphic);
    const bool isPicture = Cast<Image>(graphic) && !(isEmpty && StaysAwayWithoutPicture(*graphic));
    thing.isWhite = isEmpty && drawn > faintAlpha && !StaysAwayWithoutPicture(*graphic);
    thing.isDrawn = drawn > faintAlpha && (text || isPicture);
    thing.takesHits = graphic->IsHitTarget();
    // Only a picture can hide what lies behind it. A text is never opaque here, however strong its
    // colour.
    thing.isOpaque = isPicture && drawn > opaqueAlpha;
    thing.isFaded = drawn <= opaqueAlpha;
    // A text that is too faint to be seen gets no words, and thereby isn't a label for the
    // searches and checks.
    if (text && thing.isDrawn) thing.words = WordsOf(*text);
}

}  // namespace

Sight::Sight() {
    // Has to come first, as positions and text layouts are read below.
    Canvas::UpdateAll();
    // Must be known before Add runs, because IsWindow compares with it.
    if (const auto top = UIManager::GetTopActionBarView(); top && top->Root()) mLayerOfViews = top->Root()->Parent();
    std::vector<SortedThing> sorted;
    for (const Ref<Node>& root : Stage::Roots())
        for (const Ref<Canvas>& canvas : root->GetAllBelow<Canvas>())
            if (canvas->Root() == canvas && IsOnScreen(*canvas))
                Add(*canvas->GetNode(), {.clip = everywhere, .order = canvas->SortNumber()}, sorted);
    // What belongs to no window comes first, whatever its canvas's number; then the number
    // decides. Within one number the order of the visit counts, in which a parent comes before its
    // children.
    const auto depth = [](const SortedThing& each) { return std::pair(each.thing.window != nullptr, each.order); };
    SortBy(sorted, [&](const SortedThing& a, const SortedThing& b) { return depth(a) < depth(b); });
    for (SortedThing& each : sorted) mThings.push_back(std::move(each.thing));
}

// The surroundings come by value: what a node changes in them holds for itself and those below it,
// and not for its siblings.
void Sight::Add(Node& node, Surroundings around, std::vector<SortedThing>& into) {
    if (!node.IsActive()) return;
    if (const Ptr<Canvas> canvas = node.Get<Canvas>()) {
        if (!canvas->IsEnabled()) return;
        if (canvas->SortsOnItsOwn()) {
            around.order = canvas->SortNumber();
            // A canvas with its own sorting also escapes the clips above it.
            around.clip = everywhere;
        }
    }
    if (IsWindow(node)) around.window = &node;
    const Ptr<AlphaGroup> group = node.Get<AlphaGroup>();
    // Nested groups add up: two of 0.5 leave an alpha of 0.25.
    if (group && group->IsOn()) around.alpha *= group->Alpha();
    into.push_back({around.order, LookAt(node, around)});

    // Applied after the node itself has been recorded, so a clip cuts its children and not its own
    // picture.
    const Ptr<Clip> clip = node.Get<Clip>();
    if (clip && clip->IsOn()) around.clip = around.clip.Intersection(InPixels(node, Around(clip->Outline())));
    node.VisitChildren([&](Node& child) { Add(child, around, into); });
}

bool Sight::IsWindow(const Node& node) const {
    const Ptr<Node> layer = node.Parent();
    // What lies directly in the HUD's layer is part of the scene, not a window. Otherwise a window
    // is a direct child of a layer under Agent::windows(), or of the layer that holds the action
    // bar's view.
    if (!layer || layer->Name() == EnumText(ViewLayer::Hud)) return false;
    return layer->Parent() == Agent::windows() || layer == mLayerOfViews;
}

Sight::Thing Sight::LookAt(Node& node, const Surroundings& around) {
    Thing thing{&node, around.window};
    Rect local = node.HasRect() ? node.LocalRect() : Rect();
    if (const Ptr<Graphic> graphic = node.Get<Graphic>(); graphic && graphic->IsOn()) {
        TakeLook(thing, graphic, around.alpha);
        // For a label the letters count instead of the node's rectangle, which may be much larger
        // and would seem to overlap its neighbours.
        if (IsLabel(thing)) local = LettersOf(*Cast<Text>(graphic));
    }
    thing.whole = InPixels(node, local);
    thing.shown = around.clip == everywhere ? thing.whole : thing.whole.Intersection(around.clip);
    return thing;
}

std::vector<const Thing*> Sight::Chosen(const std::function<bool(const Thing&)>& isChosen) const {
    // The pointers hold as long as this Sight does. The list runs backwards, so the thing in front
    // comes first.
    std::vector<const Thing*> chosen;
    for (size_t i = mThings.size(); i-- > 0;)
        if (isChosen(mThings[i])) chosen.push_back(&mThings[i]);
    return chosen;
}

// On the screen, and not behind the solid part of another window.
bool Sight::IsSeen(const Thing& thing) const {
    // A single thing must cover the whole visible part to hide it; two that only do so together
    // aren't noticed. Things of the same window don't count here, as Clash looks at those.
    const Rect visibleArea = thing.shown.Intersection(WholeScreen());
    return !IsEmpty(visibleArea) && std::none_of(&thing + 1, mThings.data() + mThings.size(), [&](const Thing& front) {
        return front.isOpaque && front.takesHits && front.window != thing.window && Holds(front.shown, visibleArea);
    });
}

std::vector<const Thing*> Sight::Labels(std::string_view words) const {
    return Chosen([&](const Thing& each) {
        // A part of the label is enough: "Mail" also finds "Mailbox". AimAtWords puts the exact
        // ones first.
        return IsLabel(each) && each.words.find(words) != std::string::npos && IsSeen(each);
    });
}

std::vector<const Thing*> Sight::Buttons() const {
    return Chosen([&](const Thing& each) { return each.node->Get<Selectable>() && IsSeen(each); });
}

std::vector<const Thing*> Sight::Named(std::string_view path) const {
    // Without a '/', rfind gives npos, and adding 1 wraps to 0, so the whole path is the name.
    const std::string_view name = path.substr(path.rfind('/') + 1);
    return Chosen([&](const Thing& each) {
        // The slashes make whole names match: "Row/Button" fits "List/Row/Button" but not
        // "List/MyRow/Button". Hidden things are included, so that AimAt can say that one is out
        // of sight.
        return each.node->Name() == name && ("/" + each.node->Path()).ends_with("/" + std::string(path));
    });
}

std::string Sight::Describe() const {
    std::string all;
    const Thing* previous = nullptr;
    const auto isWorthNaming = [&](const Thing& thing) {
        return (IsLabel(thing) || thing.node->Get<Selectable>()) && IsSeen(thing);
    };
    for (const Thing* each : Chosen(isWorthNaming)) {
        // A heading is written whenever the window changes on the way from front to back, so the
        // same one may appear twice if its things lie between those of another.
        if (!previous || previous->window != each->window)
            all += "\n  " + (each->window ? each->window->Name() : "scene") + ":";
        all += IsLabel(*each) ? " \"" + each->words + "\"" : " [" + each->node->Name() + "]";
        previous = each;
    }
    return all.empty() ? "\n  no text and no button" : all;
}

// ---- where a finger goes ----

namespace {

// The control that gets a tap on this node.
Ptr<Node> ControlOf(Ptr<Node> node) {
    // Climbs from the graphic that was hit to the first node that takes a click or a press; null
    // if there is none up to the root.
    while (node && !EventSystem::Takes<TakesClick>(node) && !EventSystem::Takes<TakesPress>(node))
        node = node->Parent();
    return node;
}

bool IsControlOf(const Thing& thing, Ptr<Node> control) {
    // Within a button, the control must lie on the way from the thing up to that button, so a
    // control further out doesn't pass for it. Outside one, a neighbour under the same parent will
    // do too, unless it is the window itself or fills the screen, as such a backdrop would seem to
    // belong to everything.
    const Ptr<Selectable> button = thing.node->GetAbove<Selectable>();
    if (button) return thing.node->IsUnder(control) && control->IsUnder(button->GetNode());
    if (thing.node->IsUnder(control)) return true;
    // A label, or a picture, may lie on its button without belonging to it.
    return thing.node->IsUnder(control->Parent()) && control != thing.window &&
           !Holds(InPixels(*control, control->LocalRect()), WholeScreen());
}

int DepthOfShared(Ptr<Node> a, Ptr<Node> b) {
    int depth = 0;
    // Counts the nodes above `a` that also contain `b`. For a button and a label in the same row
    // of root/list/row this is 3; with the label in another row it is 2.
    for (; a; a = a->Parent()) depth += b->IsUnder(a);
    return depth;
}

}  // namespace

Sight::Aim Sight::AimAt(const Thing& thing, bool isLabel) const {
    const Rect visibleArea = thing.shown.Intersection(WholeScreen());
    if (IsEmpty(visibleArea)) return {{}, FaultNameOf(thing) + " is out of sight"};
    // Asks the canvases as they are now, while the rectangle dates from when this Sight was made.
    const std::vector<Ref<Graphic>> hits = Canvas::GraphicsAt(visibleArea.Center());
    const Ptr<Node> hit = hits.empty() ? nullptr : hits.front()->GetNode();
    // A node counts as hit when the graphic belongs to it, even if no control takes the tap. A
    // label needs a control, which the next line looks for.
    if (hit && !isLabel && hit->IsUnder(thing.node)) return {visibleArea.Center()};
    if (const Ptr<Node> taker = ControlOf(hit); taker && IsControlOf(thing, taker)) return {visibleArea.Center()};
    return {{}, "a tap on " + FaultNameOf(thing) + " hits " + (hit ? hit->Path() : "nothing")};
}

Sight::Aim Sight::AimAtAny(std::vector<const Thing*> candidates, bool areLabels, std::string_view beside) const {
    if (!beside.empty()) {
        const std::vector<const Thing*> neighbours = Labels(beside);
        if (neighbours.empty()) return {{}, Format("nothing says \"{0}\"", beside)};
        // Of several neighbours with these words, the one that shares the deepest parent counts.
        // So a "Buy" beside "Sword" means the button in the sword's row.
        const auto nearness = [&](const Thing* each) {
            int sharedDepth = 0;
            for (const Thing* neighbour : neighbours)
                sharedDepth = std::max(sharedDepth, DepthOfShared(each->node, neighbour->node));
            return sharedDepth;
        };
        const int nearest = nearness(*std::ranges::max_element(candidates, {}, nearness));
        // At least one candidate remains, the nearest. The callers never pass an empty list, which
        // max_element and front() rely on.
        std::erase_if(candidates, [&](const Thing* each) { return nearness(each) < nearest; });
    }
    for (const Thing* each : candidates)
        if (const Aim aim = AimAt(*each, areLabels); aim.point) return aim;
    // None can be tapped, so the fault of the first, best candidate is told.
    return AimAt(*candidates.front(), areLabels);
}

Sight::Aim Sight::AimAtWords(std::string_view words, std::string_view beside) const {
    std::vector<const Thing*> labels = Labels(words);
    if (labels.empty()) return {{}, Format("nothing says \"{0}\"", words)};
    const auto mismatch = [&](const Thing* each) {
        // False sorts before true. For "Mail", a button "Mail" comes first, then a plain text
        // "Mail", then a button "Mailbox".
        return std::pair(each->words != words, !each->node->GetAbove<Selectable>());
    };
    SortBy(labels, [&](const Thing* a, const Thing* b) { return mismatch(a) < mismatch(b); });
    return AimAtAny(labels, /*areLabels=*/true, beside);
}

Sight::Aim Sight::AimAtNode(std::string_view path, std::string_view beside) const {
    const std::vector<const Thing*> named = Named(path);
    return named.empty() ? Aim{{}, Format("no node {0} is shown", path)} : AimAtAny(named, /*areLabels=*/false, beside);
}

Sight::Aim Sight::AimAt(Ptr<Node> node) const {
    const auto found = Chosen([&](const Thing& each) { return each.node == node; });
    return found.empty() ? Aim{{}, (node ? node->Path() : "the node") + " isn't shown"}
                         : AimAt(*found[0], /*isLabel=*/false);
}

// ---- faults ----

namespace {

// A key without a text ("mail_title", "E100001", a template's "@110174"), or a place that no value was put into.
bool IsNoText(std::string_view words) {
    // Comes before the test for a space, as "Level {0}" has one and is still unfinished.
    if (words.find("{0}") != words.npos || words.find("{1}") != words.npos) return true;
    if (words.find(' ') != words.npos) return false;
    // There is a '_' in the words, so the first character exists. The mask makes it non-negative,
    // as std::islower requires, even for a byte of a Chinese character.
    const bool isNamedKey = words.find('_') != words.npos && std::islower(words[0] & 0xff);
    return isNamedKey || words.starts_with("E10") || words.starts_with('@');
}

int CountOf(std::string_view tag, std::string_view text) {
    int count = 0;
    for (size_t at = text.find(tag); at != text.npos; at = text.find(tag, at + tag.size())) ++count;
    return count;
}

// Ada, a neighbour on the tests' game server, has a tag in her name that she doesn't close; the game's own texts close
// theirs.
bool ObeysWhatWasTyped(const Text& text) {
    return text.HasMarkup() && CountOf("<i>", text.GetText()) != CountOf("</i>", text.GetText());
}

// A button's words need air on both sides.
bool TouchesEdgeOfButton(const Thing& label) {
    const Ptr<StyledButton> button = label.node->GetAbove<StyledButton>();
    if (!button) return false;
    const Rect ground = InPixels(*button->GetNode(), button->GetNode()->LocalRect());
    // A label whose centre lies outside the button, such as a caption below it, isn't judged. On a
    // screen 640 wide, a button of 200 pixels allows 188 for its words, about 6 free on each side.
    return ground.Contains(label.whole.Center()) && label.whole.width > ground.width - 4 * Slack();
}

std::vector<const char*> FaultsOfLabel(const Thing& label) {
    std::vector<const char*> faults;
    Text& text = *label.node->Get<Text>();
    const TextLayout& layout = text.GetLayout();
    // Units() has one more, for the text's end.
    if (layout.VisibleCount() + 1 < static_cast<int>(layout.Units().size())) faults.push_back("is cut off");
    if (ObeysWhatWasTyped(text)) faults.push_back("obeys what a player typed as markup: pass that through AsTyped");
    if (TouchesEdgeOfButton(label)) faults.push_back("touches the edges of its button");
    if (IsNoText(label.words)) faults.push_back("is no text for a player");
    return faults;
}

std::string FaultOfPictureIn(Node& node) {
    const Ptr<Image> image = Cast<Image>(node.Get<Graphic>());
    return image ? FaultOfPicture(*image, ScaleOf(node)) : "";
}

bool IsDrawnPart(const Thing& candidate, const Thing& container) {
    return candidate.isDrawn && candidate.node->IsUnder(container.node);
}

}  // namespace

bool Sight::Clash(const Thing& back, const Thing& front) const {
    // `back` must come before `front` in the list, as the search at the end walks from one address
    // to the other. An overlap no wider or no higher than the tolerance isn't one.
    const Rect shared = back.shown.Intersection(front.shown);
    if (back.window != front.window || shared.width <= Slack() || shared.height <= Slack()) return false;
    if (front.node->IsUnder(back.node)) return false;
    // Things that lie entirely on a button are meant to.
    if (!IsLabel(back) && Holds(back.shown, front.shown)) return false;
    // Compares with the whole label, including what a clip cuts off, so one that only seems to fit
    // on the front button isn't excused.
    if (!IsLabel(front) && Holds(front.shown, back.whole)) return false;
    // So are things on a panel that lies in front of the other.
    return std::none_of(&back + 1, &front, [&](const Thing& between) {
        return between.isOpaque && !between.node->IsUnder(back.node) && Holds(between.shown, front.shown) &&
               Holds(between.shown, shared);
    });
}

bool Sight::IsButton(const Thing& thing) const {
    // Something that fills the screen is a backdrop that takes taps, not a button. One with
    // nothing drawn on it can't overlap visibly.
    return thing.node->Get<Selectable>() && !Holds(thing.whole, WholeScreen()) &&
           std::ranges::any_of(mThings, [&](const Thing& part) { return IsDrawnPart(part, thing); });
}

// A button with a picture on it needn't say anything.
bool Sight::LacksWords(const Thing& thing) const {
    // Only a button that has a text node is expected to speak. Its ground counts as one image; a
    // second one is taken for a picture that speaks for it.
    return thing.node->Get<StyledButton>() && thing.node->GetBelow<Text>() &&
           thing.node->GetAllBelow<Image>().size() < 2 &&
           std::ranges::none_of(mThings, [&](const Thing& part) { return IsLabel(part) && IsDrawnPart(part, thing); });
}

std::vector<const char*> Sight::FaultsOfLook(const Thing& thing) const {
    std::vector<const char*> faults;
    const Ptr<Node> parent = thing.node->Parent();
    // Reported before the question whether it is seen, and only for the topmost of nested nodes,
    // so one cause gives one fault.
    if (MayGrow(thing.node) && !(parent && MayGrow(parent))) faults.push_back("isn't drawn");
    if (IsEmpty(thing.shown) || !IsSeen(thing)) return faults;
    // What stands in an input field was typed in, so the rules for the game's own texts don't
    // apply.
    if (IsLabel(thing) && !thing.node->GetAbove<InputField>())
        std::ranges::copy(FaultsOfLabel(thing), std::back_inserter(faults));
    if (thing.isWhite) faults.push_back("is a white box in place of a picture");
    return faults;
}

std::vector<std::string> Sight::Faults() const {
    std::vector<std::string> faults;
    std::vector<const Thing*> placed;  // the labels and buttons behind this one
    for (const Thing& each : mThings) {
        const auto add = [&](const std::string& fault) { faults.push_back(FaultNameOf(each) + " " + fault); };
        for (const char* fault : FaultsOfLook(each)) add(fault);
        const std::string faultOfPicture = each.isDrawn ? FaultOfPictureIn(*each.node) : "";
        if (!faultOfPicture.empty() && IsSeen(each)) add(faultOfPicture);
        // Only labels and buttons in windows are checked for their place. Things of the scene may
        // lie across each other or reach past the screen's edge.
        if (!each.window || IsEmpty(each.shown) || !(IsLabel(each) || IsButton(each))) continue;
        // Asked before IsSeen, because a thing that lies entirely outside the screen isn't seen
        // and would be passed over.
        if (!Holds(WholeScreen(), each.shown)) add("leaves the screen");
        if (!IsSeen(each)) continue;
        if (LacksWords(each)) add("says nothing");
        for (const Thing* back : placed)
            if (Clash(*back, each)) add("overlaps " + FaultNameOf(*back));
        // Added after the comparison, so `placed` holds only things further back, in the order
        // that Clash needs.
        placed.push_back(&each);
    }
    return faults;
}

// ---- faint texts ----

namespace {

// The perceived brightness, from 0 to 1.
float BrightnessOf(Color32 color) {
    // The curve is worked out once for the 256 values a channel can have, as this runs for each
    // pixel of each label. The weights add up to 1, so white gives 1.
    static const std::array<float, 256> linear = [] {
        std::array<float, 256> parts{};
        for (size_t i = 0; i < parts.size(); ++i)
            parts[i] = std::pow((static_cast<float>(i) / 255 + 0.055f) / 1.055f, 2.4f);
        return parts;
    }();
    return 0.2126f * linear[color.r] + 0.7152f * linear[color.g] + 0.0722f * linear[color.b];
}

std::vector<float> SortedTones(Texture& picture, const Rect& area) {
    // A label outside the picture gives no tones, and the caller must skip it before ContrastOf
    // reads from the list.
    const Rect place = area.Intersection({0, 0, picture.Size().x, picture.Size().y});
    std::vector<float> tones;
    for (int y = static_cast<int>(place.y); y < static_cast<int>(place.YMax()); ++y)
        for (int x = static_cast<int>(place.x); x < static_cast<int>(place.XMax()); ++x)
            tones.push_back(BrightnessOf(picture.Pixel(x, y)));
    std::ranges::sort(tones);
    return tones;
}

// Most of a text's rectangle is background; the lightest or darkest hundredth of it counts as the letters. For light
// letters with an outline, the outline counts as the background.
float ContrastOf(const Text& label, const std::vector<float>& sortedTones) {
    constexpr float glare = 0.05f;  // is on every screen
    // Of 5000 tones, those at 50 and 4949 are taken, so a few stray pixels don't decide. Below 100
    // tones this is 0, and the extremes themselves count.
    const size_t hundredth = sortedTones.size() / 100;
    const float dark = sortedTones[hundredth], light = sortedTones[sortedTones.size() - 1 - hundredth];
    const float middle = sortedTones[sortedTones.size() / 2];
    const bool isLight = BrightnessOf(label.GetColor()) > middle;
    const float letters = isLight ? light : dark;
    const float ground = isLight && label.GetNode()->Get<Outline>() ? dark : middle;
    // Always at least 1, and the glare keeps the divisor above zero. Letters of 0.45 on a ground
    // of 0.2 give 0.5 / 0.25 = 2, which FaintTexts reports.
    return (std::max(ground, letters) + glare) / (std::min(ground, letters) + glare);
}

}  // namespace

// Whether another window dims it.
bool Sight::IsDimmed(const Thing& label) const {
    return std::any_of(&label + 1, mThings.data() + mThings.size(), [&](const Thing& front) {
        // Unlike in IsSeen, the front thing needn't be opaque: the half-transparent backdrop of a
        // dialog leaves the label visible but takes its contrast.
        return front.isDrawn && front.takesHits && front.window != label.window && Holds(front.shown, label.shown);
    });
}

std::vector<std::string> Sight::FaintTexts(Texture& picture) const {
    constexpr float enough = 3;
    std::vector<std::string> faint;
    for (const Thing* label : Labels()) {
        if (label->isFaded || IsDimmed(*label)) continue;
        // The picture must show the same screen that this Sight has seen, pixel for pixel, as the
        // label's rectangle is used on it unchanged.
        const std::vector<float> tones = SortedTones(picture, label->shown);
        if (tones.empty()) continue;
        const float contrast = ContrastOf(*label->node->Get<Text>(), tones);
        if (contrast < enough)
            faint.push_back(Format("{0} is hard to read: its contrast is {1:F1}", FaultNameOf(*label), contrast));
    }
    return faint;
}
