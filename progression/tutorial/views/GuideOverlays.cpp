#include "progression/tutorial/views/GuideOverlays.h"

#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"

namespace {

struct GuideBand {
    int32_t Step;
    float Bottom, Top;  // parts of the screen's height
    const char* Tip;    // none: earlier steps have explained everything
};
constexpr GuideBand guideBands[] = {
    {30170300, 0.55f, 0.93f, "163752"},               // "The recommended quest shows what to do next..."
    {30170500, 0.55f, 0.93f, "163753"},               // "Daily quests bring points, and points open the..."
    {5500200, 0, 0.6f, "alliance_task_guide_2"},      // "Take one of these tasks for your alliance."
    {5500300, 0.6f, 0.93f, "alliance_task_guide_3"},  // "Every finished task brings the whole alliance..."
    {30160100, 0.65f, 0.93f, "163745"},               // "Here stand your alliance's name, its leader..."
    {30160200, 0.12f, 0.65f, "163746"},               // "Help your allies, research together and share..."
    {30160300, 0, 0.12f, "163747"},                   // "Down here you reach the members and the..."
    {10035300, 0.2f, 0.84f, nullptr},                 // the personal boss's grades
    {10036200, 0.2f, 0.84f, nullptr},                 // the new year's giants
    {50010100, 0.2f, 0.8f, "rts_wargame_guide_2"},    // "Each floor has four places. Win at one of..."
};

const GuideBand* BandOfStep(int32_t step) {
    const auto found = std::ranges::find(guideBands, step, &GuideBand::Step);
    return found == std::end(guideBands) ? nullptr : found;
}

void SpanHeight(Node& node, float bottom, float top) {
    node.SetAnchors({0, bottom}, {1, top});
    node.SetOffsets({}, {});
}

}  // namespace

void TipsItem::OnBind(Binder& node) { node("Text", mText); }
void TipsItem::SetData(const std::string& text) { mText->SetText(text); }

Ref<UIView> GuideOverlay::Open(int32_t step, Callback<int32_t> action) {
    return BandOfStep(step) ? ShowCustomEvtStepView<GuideOverlay>(step, std::move(action)) : nullptr;
}

void GuideOverlay::OnBind(Binder& node) {
    node("SprTopBlack", mAbove);
    node("NodeEffect", mBand);
    node("SprBottomBlack", mBelow);
    node("NodeTips", mTipPlace);
    node("mCover", [this] { mOnUnderstood(mStepId); });
}

void GuideOverlay::SetStep(int32_t step, Callback<int32_t> action) {
    constexpr float tipHeight = 0.14f;
    mStepId = step;
    mOnUnderstood = std::move(action);
    const GuideBand* band = BandOfStep(step);
    if (!band) return;
    SpanHeight(*mAbove, band->Top, 1);
    SpanHeight(*mBand, band->Bottom, band->Top);
    SpanHeight(*mBelow, 0, band->Bottom);
    const float tipBottom = band->Bottom > tipHeight ? band->Bottom - tipHeight : band->Top;
    SpanHeight(*mTipPlace, tipBottom, tipBottom + tipHeight);
    if (!mTip) {
        AddSubitemToNode<E_UI_jituanjun>(mBand);  // a shining frame
        mTip = AddSubitemToNode<TipsItem>(mTipPlace);
    }
    mTipPlace->SetActive(band->Tip != nullptr);
    if (band->Tip) mTip->SetData(Lang::GetString(band->Tip));
}
