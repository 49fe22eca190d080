/*
 * Shows the life of units and bosses as bars, colours and texts. The two unit bars are created
 * through the HUD view of the running battle and then told a share by their callers. The boss bar
 * instead listens to the battle's preparation data and redraws itself when the current life
 * changes. The setters write straight to the parts that OnBind looked up, so binding has to come
 * before them.
 */
#include "battle/views/UnitViews.h"

#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroCardInfo.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemPresenter.h"

namespace {

// The limits are exclusive: a share of exactly 0.75 is already yellow, and one of exactly 0.5 is
// already red.
Color ColorOfLife(float share) {
    if (share > 0.75f) return {0, 1, 0, 1};
    if (share > 0.5f) return {1, 235 / 255.0f, 4 / 255.0f, 1};
    return {1, 0, 0, 1};
}

template <class BAR>
Ref<BAR> FollowUnit(Ptr<Node> point) {
    // Battle, view layer and HUD view are checked in turn, and the result is null if one is
    // missing, so whoever calls Follow must expect null.
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    Ptr<UIViewLayer> views = battle ? battle->SceneContext.Layer<UIViewLayer>() : nullptr;
    return views != nullptr && views->HudView() ? views->HudView()->CreateHud<BAR>(point) : nullptr;
}

}  // namespace

// ---- attackers ----

Ref<RTSLifeBar> RTSLifeBar::Follow(Ptr<Node> point) { return FollowUnit<RTSLifeBar>(point); }
void RTSLifeBar::OnBind(Binder& node) { node("Root/Fg", mFill); }

void RTSLifeBar::SetLife(float share) {
    mFill->SetFillAmount(share);
    mFill->SetColor(ColorOfLife(share));
}

// ---- defenders ----

Ref<RTSUnitLifeBar> RTSUnitLifeBar::Follow(Ptr<Node> point) { return FollowUnit<RTSUnitLifeBar>(point); }

void RTSUnitLifeBar::OnBind(Binder& node) {
    node("Root/mProgressBg", mProgressBackground)("Root/mWhiteProgress", mWhiteProgress)("Root/mRedProgress",
                                                                                         mRedProgress);
    node("mNodeHero", mHeroPlace);
}

void RTSUnitLifeBar::SetLife(float share, ProgressColorType type) {
    // Just one of the two fills is visible at a time, over the common background. Showing the
    // parts here also brings back what ShowHeroCard hid, while the hero's card stays as it is.
    const bool isRed = type == ProgressColorType::Red;
    mProgressBackground->SetActive(true);
    mWhiteProgress->SetActive(!isRed);
    mRedProgress->SetActive(isRed);
    (isRed ? mRedProgress : mWhiteProgress)->SetFillAmount(share);
}

// The card ignores touches, so that things behind it can be tapped.
void RTSUnitLifeBar::ShowHeroCard(Ptr<HeroCardInfo> hero) {
    // Until the next SetLife only the card is seen.
    for (const Ref<AdvancedImage>& part : {mProgressBackground, mWhiteProgress, mRedProgress}) part->SetActive(false);
    mHeroPlace->SetActive(true);
    const Ref<ItemPresenter> card = AddSubitemToNode<ItemPresenter>(mHeroPlace);
    card->Root()->SetLocalScale({0.6f, 0.6f, 1});
    card->SetContext(hero);
    // This reaches only graphics that exist by now, so it comes after the card was created and
    // filled.
    for (const Ref<Graphic>& graphic : card->Root()->GetAllBelow<Graphic>()) graphic->SetHitTarget(false);
}

// ---- a boss ----

void RTSUnitBossLifeBar::OnBind(Binder& node) {
    node("lifeBarNode/m_Tipsbg9Spr", mTipBackground)("lifeBarNode/m_lblTips", mTip);
    node("lifeBarNode/mRedProgress", mRedProgress)("lifeBarNode/m_lblHpRate", mLife);
}

// The callback ignores the value it is handed, since RefreshProgress needs current and maximum
// life together. A change of the maximum alone doesn't trigger it. The subscription ends with this
// item's disposables.
void RTSUnitBossLifeBar::OnInitializeComponent() {
    if (Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find())
        battle->PreparationData()
            .BossLifeCurValue.Subscribe({this, [this](float) { RefreshProgress(); }})
            .AddTo(Disposables());
}

void RTSUnitBossLifeBar::RefreshProgress() {
    // Needs a running battle, because the result of Find is used unchecked. The one call comes
    // from the subscription, which is made only if there was a battle.
    const BattleMapPreparationData& data = RTSBattleLayer::Find()->PreparationData();
    const float value = data.BossLifeCurValue.Value(), maxValue = data.BossLifeMaxValue.Value();
    const auto share = static_cast<float>(BarFill::Share(value, maxValue));
    // A personal boss shows its remaining life as a number, a world boss as a percentage. In other
    // game types the bar stays untouched.
    if (data.GameType == EnumRTSGameType::RTS_ACTIVITY_PERSONAL_BOSS) SetLifeByValue(value, share);
    if (data.GameType == EnumRTSGameType::RTS_WORLD_BOSS_ATTACK) SetLife(share);
}

void RTSUnitBossLifeBar::ShowShare(float share) {
    // The bar shrinks by the x scale of its node, not by a fill amount as the unit bars do; y and
    // z keep their values.
    const Vector3 scale = mRedProgress->GetNode()->LocalScale();
    mRedProgress->GetNode()->SetLocalScale({share, scale.y, scale.z});
}

void RTSUnitBossLifeBar::SetLife(float share) {
    ShowShare(share);
    // The percent sign is plain text in the format, hence the factor 100: a share of 0.5 gives
    // 50.00%.
    mLife->SetText(Format("{0:#0.00}%", share * 100));
}

void RTSUnitBossLifeBar::SetLifeByValue(float value, float share) {
    ShowShare(share);
    // The fraction is cut off before formatting, so that 12345.9 isn't rounded up to 12,346.
    mLife->SetText(Format("{0:N0}", Truncate64(value)));
}

void RTSUnitBossLifeBar::SetTips(const std::string& tips) { mTip->SetText(tips); }
void RTSUnitBossLifeBar::HideTips() {
    mTipBackground->SetActive(false);
    mTip->SetActive(false);
}

// ---- a monster ----

void RTSMonsterLifeBar::OnBind(Binder& node) { node("Slider", mBar); }
float RTSMonsterLifeBar::Percentage() const { return mBar->Value(); }
void RTSMonsterLifeBar::SetPercentage(float share) { mBar->SetValue(share); }
