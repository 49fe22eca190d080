/*
 * Shows a text with markup and emoji as letters, with images from a shared pool for its pictures
 * and the lines under its links. SetText replaces emoji by image tags, parses the result and
 * creates hidden images; OnPopulateMesh reads their places off the mesh, and OnUpdate then shows
 * them and draws the lines. Clicks are compared with the link areas found in the same mesh.
 * mEmojiInfos must match mParsed.EmojiInfos entry by entry, as both are read with one index.
 */
#include "ui/richtext/UIRichText.h"

#include "engine/assets/Bind.h"
#include "engine/core/Slot.h"
#include "engine/ui/Canvas.h"
#include "ui/richtext/EmojiDataChecker.h"
#include "ui/richtext/UIRichTextController.h"
#include "ui/style/UIControlUtilitys.h"

namespace {

constexpr Vector2 grownSize{560, 120};
constexpr int grownFontSize = 26;
constexpr float underlineHeight = 2;
constexpr Vector2 largestImage{40, 8};  // times the font size; limited, as other players write texts, too
constexpr int32_t verticesPerUnit = UIRichTextParser::VerticesPerUnit;

// Blanks, and what the text has no room for, take none in the mesh.
bool TakesRoom(const MeshBuilder& mesh, int32_t firstVertex) {
    // Compares the first and third of a unit's four vertices, which coincide when its quad is
    // empty.
    return mesh.vertices[firstVertex].position != mesh.vertices[firstVertex + 2].position;
}

}  // namespace

bool& UIRichText::EmojiEnabled() {
    static Slot<bool> enabled;
    return enabled.Get();
}

void UIRichText::ListFields(Fields& f) {
    Text::ListFields(f);
    f("richText", mSource);
}

// ---- life ----

void UIRichText::OnGrown() {
    GrowSize(this, grownSize);
    SetFontSize(grownFontSize);
}

void UIRichText::OnWake() {
    Text::OnWake();
    UIControlUtilitys::UpdateTextDefaultFont(this);
    // SetText has already run, before the label woke, and its images are in place.
    if (!mParsed.Text.empty()) return;
    // From a template, or a copy of another label.
    const std::string stored = mSource.empty() ? GetText() : mSource;
    if (!stored.empty()) SetText(stored);
}

void UIRichText::OnDestroy() {
    Text::OnDestroy();
    Clear();
}

// ---- the text ----

std::string UIRichText::OnReplaceEmoji(const std::string& emoji) const {
    const auto number = UIRichTextController::Instance()->LoadSystemEmojiSprite(emoji);
    return number ? Format("[image={0} w={1} h={1}][/image]", *number, FontSize()) : "";
}

void UIRichText::SetText(const std::string& markup) {
    mSource = markup;
    // A PlaceMap only grows, so the parts of the last text must go first.
    mEmojiPlaces = {};
    const std::string text =
        EmojiDataChecker::FindAndReplaceEmojiString(markup, {this, &UIRichText::OnReplaceEmoji}, &mEmojiPlaces);
    UIControlUtilitys::UpdateTextAlignment(this);
    // At font size 30, an image can be at most 1200 wide and 240 high.
    mParsed = UIRichTextParser::Parse(text, largestImage * static_cast<float>(FontSize()));
    std::vector<int> pictures;
    // The parser counts vertices, but the layout counts units: vertex 12 belongs to unit 3.
    for (const UIRichTextEmojiInfo& info : mParsed.EmojiInfos) pictures.push_back(info.Index / verticesPerUnit);
    SetPictures(std::move(pictures));
    Text::SetText(mParsed.Text);
    ParseRichText();
}

void UIRichText::ParseRichText() {
    Clear();
    CreateImages();
    SetAllDirty();
}

int UIRichText::ShownPlace(int place) const {
    // Follows the order in which SetText changed the text: first the emoji, then the steps of the
    // parser.
    place = mEmojiPlaces.After(place);
    for (const PlaceMap& step : mParsed.Places) place = step.After(place);
    return place;
}

int UIRichText::MarkupPlace(int place) const {
    // Undoes the same steps from the last to the first, since each one counts in the result of the
    // one before it.
    for (size_t i = mParsed.Places.size(); i-- > 0;) place = mParsed.Places[i].Before(place);
    return mEmojiPlaces.Before(place);
}

// ---- pictures ----

void UIRichText::Clear() {
    // The images go back to the pool before the loop over the children, which destroys whatever is
    // left under the label, such as nodes that came with a clone. Nodes of other owners can't be
    // kept here.
    Ptr<UIRichTextController> pool = UIRichTextController::Instance();
    for (const EmojiInfo& emoji : mEmojiInfos) pool->PushEmojiImage(emoji.Image);
    for (const Ref<AdvancedImage>& line : mLinkImages) pool->PushEmojiImage(line);
    mEmojiInfos.clear();
    mLinkImages.clear();
    mLinkInfos.clear();
    for (const Ref<Node>& stranger : GetNode()->Children()) Destroy(stranger);
    // Drops an update still due for the old text; the next mesh asks for a new one.
    mNeedsUpdate = false;
}

Ref<AdvancedImage> UIRichText::TakeImage(Ptr<Sprite> sprite, Vector2 size) {
    Ref<AdvancedImage> image = UIRichTextController::Instance()->PopEmojiImage();
    image->SetSprite(sprite);
    Ptr<Node> node = image->GetNode();
    // An image from the pool may come from another label, so its parent, layer and transform are
    // all set anew.
    node->SetParent(GetNode());
    node->SetLayer(GetNode()->Layer());
    node->SetLocalPosition({});
    node->SetLocalRotation({});
    node->SetLocalScale(Vector3::One);
    node->SetSize(size);
    return image;
}

void UIRichText::CreateImages() {
    for (const UIRichTextEmojiInfo& info : mParsed.EmojiInfos) {
        Ref<Sprite> sprite = UIRichTextController::Instance()->LoadEmojiSprite(info.Name);
        // An entry is added even without a sprite, so that the indices still match those of the
        // parser.
        mEmojiInfos.push_back({TakeImage(sprite, {info.Size * info.Width, info.Size})});
        mEmojiInfos.back().Image->SetEnabled(sprite != nullptr);  // an unknown one leaves a gap
        mEmojiInfos.back().Image->SetActive(false);               // until its place is known
    }
}

// ---- mesh ----

// Only finds the positions. Pictures and lines follow in the next update, as nothing can be created or removed while
// drawing.
void UIRichText::OnPopulateMesh(MeshBuilder& mesh) {
    Text::OnPopulateMesh(mesh);
    // FindLines needs the font for its heights, so nothing is placed without one.
    if (!GetFont() || (mParsed.EmojiInfos.empty() && mParsed.LinkInfos.empty())) return;
    PlaceEmoji(mesh);
    PlaceLinks(mesh);
    mNeedsUpdate = true;
}

void UIRichText::PlaceEmoji(const MeshBuilder& mesh) {
    const int32_t shownVertices = GetLayout().VisibleCount() * verticesPerUnit;
    for (size_t i = 0; i < mEmojiInfos.size(); ++i) {
        const int32_t vertex = mParsed.EmojiInfos[i].Index;
        EmojiInfo& emoji = mEmojiInfos[i];
        // The count is tested first, as units past it may have no vertices to look at.
        emoji.isShow = vertex < shownVertices && TakesRoom(mesh, vertex);
        if (emoji.isShow) emoji.Image->GetNode()->SetLocalPosition(mesh.vertices[vertex].position);
    }
}

void UIRichText::PlaceLinks(const MeshBuilder& mesh) {
    mLinkInfos.clear();
    for (const UIRichTextLinkInfo& link : mParsed.LinkInfos) {
        // Links are taken to stand in the order of the text, so those after this one aren't shown
        // either.
        if (link.IndexBegin >= GetLayout().VisibleCount() * verticesPerUnit) return;
        // An unnamed link is called by its position in the list: "0" for the first. A link without
        // any visible letters still gets an entry, or the numbers of those behind it would shift.
        mLinkInfos.push_back({link.Name.empty() ? std::to_string(mLinkInfos.size()) : link.Name,
                              link.isUseFontColor ? GetColor() : link.NormalColor, FindLines(mesh, link)});
    }
}

// Returns one area for each line that the link touches, in the label's coordinates.
std::vector<Rect> UIRichText::FindLines(const MeshBuilder& mesh, const UIRichTextLinkInfo& link) {
    const TextLayout& layout = GetLayout();
    std::vector<Rect> areas;
    const float height = (GetFont()->Ascent() - GetFont()->Descent()) * layout.FontSize();
    // IndexEnd is the link's last vertex: 0 to 7 gives two units. A link that is cut off ends with
    // the visible text.
    const int end = std::min((link.IndexEnd + 1) / verticesPerUnit, layout.VisibleCount());
    int lastLine = -1;
    for (int i = link.IndexBegin / verticesPerUnit; i < end; ++i) {
        const TextLayout::Unit& unit = layout.Units()[i];
        if (!TakesRoom(mesh, i * verticesPerUnit)) continue;  // blanks between letters are covered anyway
        if (unit.line != lastLine) {
            const TextLayout::Line& line = layout.Lines()[unit.line];
            // Centres the area in its line: with the top at 100, a line height of 40 and letters
            // 30 high, it reaches from 65 to 95.
            areas.push_back({unit.x, line.top - (line.height + height) / 2, unit.width, height});
        }
        // There is an area by now, because lastLine starts at -1 and the first unit with room
        // opens one. It grows to both sides, also for a unit that begins further left.
        Rect& area = areas.back();
        const float right = std::max(area.XMax(), unit.x + unit.width);
        area.x = std::min(area.x, unit.x);
        area.width = right - area.x;
        lastLine = unit.line;
    }
    return areas;
}

void UIRichText::OnUpdate() {
    // Works once for each mesh, not in every frame.
    if (!std::exchange(mNeedsUpdate, false)) return;
    // Another wrap can change the number of lines, so they are taken anew, while the pictures stay
    // and are only shown or hidden.
    for (const Ref<AdvancedImage>& line : mLinkImages) UIRichTextController::Instance()->PushEmojiImage(line);
    mLinkImages.clear();
    for (const LinkInfo& link : mLinkInfos)
        for (const Rect& area : link.LinkLineInfos) Underline(area, link.color);
    for (const EmojiInfo& emoji : mEmojiInfos) emoji.Image->SetActive(emoji.isShow);
}

void UIRichText::Underline(const Rect& area, Color color) {
    Ref<AdvancedImage> line =
        TakeImage(UIRichTextController::Instance()->LoadLineSprite(), {area.width, underlineHeight});
    // Puts the line at the lower edge of the area.
    line->GetNode()->SetLocalPosition(area.Min());
    if (color == Color()) color.a = 0.99f;  // a plain white image isn't drawn
    line->SetColor(color);
    mLinkImages.push_back(line);
}

// ---- clicks ----

void UIRichText::OnPointerClick(PointerEvent* event) {
    Vector2 point;
    // The place where the press began decides, converted to the coordinates in which the areas are
    // kept.
    if (!event || !Canvas::LocalPoint(GetNode(), event->PressPosition, point)) return;
    const auto isHit = [&](const LinkInfo& link) {
        return std::ranges::any_of(link.LinkLineInfos, [&](const Rect& area) { return area.Contains(point); });
    };
    const auto link = std::ranges::find_if(mLinkInfos, isHit);
    if (link == mLinkInfos.end()) return;
    const std::string name = link->name;  // a copy, as the listener may set another text
    Log::Info("Clicked {0}", name);
    OnLinkClick(name);
}
