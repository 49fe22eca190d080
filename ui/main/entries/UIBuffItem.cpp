/*
 * Shows either the city's shield with its countdown or the world's buffs in turn. RefreshCell
 * chooses between them at the start and whenever an item status changes, and the countdown's
 * callback switches to the buffs when the shield ends. From then on the endless sequence made by
 * Pulse changes the icon once per round.
 */
#include "ui/main/entries/UIBuffItem.h"

#include "app/localization/LocalizationService.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/KingdomTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/BuffSystemDataController.h"
#include "engine/anim/Tween.h"
#include "engine/math/Round.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

UIBuffItem::UIBuffItem() : MainEntryItem(HomeAndMap()) {}

bool UIBuffItem::VisibleCondition() const {
    return !GuideProvider::IsInNewer() && Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::WGZY);
}

void UIBuffItem::OnBind(Binder& node) {
    node("mNodeBuff/mSprBuff", mIcon);
    node("mNodeBuff/mNodeAni", mGlow);
    node("mNodeBuff/CCStackPanel/mLblBuff", mTitle);
    node("mNodeBuff/CCStackPanel/mLayerBuffCD", mTime);
    node("mNodeBuff/CCStackPanel/mLayerBuffCD/mLblBuffCD", mTimeLeft);
}

void UIBuffItem::OnInitializeComponent() {
    mTitle->SetActive(LocalizationService::Instance().IsChinese());  // no other language shows its title
    auto& statusChanged = Systems().Buff()->DataController().ItemStatusTypeDataChangedObserver;
    statusChanged.Subscribe({this, [this] { RefreshCell(); }}).AddTo(Disposables());
    RefreshCell();
}

void UIBuffItem::OnPress() { Systems().Buff()->ShowBuffEntranceView(); }

void UIBuffItem::RefreshCell() {
    // Must be set before ShowIcon, which compares it with the current time to choose the picture.
    mShieldEnd = Truncate64(GameEffects().GetProtectedStateEndTime());
    mTimeLeft->Until(mShieldEnd, {this, &UIBuffItem::ShowWorldBuffs});
    if (TimeHelper::GetWorldTimestampInSec() >= mShieldEnd) return ShowWorldBuffs();
    mTime->SetActive(true);
    ShowIcon();
}

void UIBuffItem::ShowWorldBuffs() {
    mTime->SetActive(false);
    mGlow->SetActive(GameEffects().HasWorldBuff());
    if (!VisibleCondition()) Hide();
    // ShowIcon takes the buff at this index and moves it on, so the round starts with the first
    // buff.
    mBuffIndex = 0;
    ShowIcon();
    Pulse();
}

void UIBuffItem::ShowIcon() {
    const bool hasShield = TimeHelper::GetWorldTimestampInSec() < mShieldEnd;
    // TakeBuffIcon runs only without a shield, so the turn doesn't advance while the shield is
    // shown.
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(hasShield ? "buff_city_protect" : TakeBuffIcon()));
}

// Of the next buff at each call.
std::string UIBuffItem::TakeBuffIcon() {
    // At least 1, so the modulo never divides by zero. With three buffs, index 2 is shown and 0
    // comes next; if only one is left by then, index 2 is lowered to 0.
    const int32_t count = std::max(GameEffects().GetWorldBuffCount(), 1), shown = std::min(mBuffIndex, count - 1);
    mBuffIndex = (shown + 1) % count;
    const auto row = World_Buff_ScheduleConfig::GetDataById(GameEffects().GetWorldBuffId(shown));
    return row && !row->Icon.empty() ? std::string(row->Icon) : "KDBF_building";
}

void UIBuffItem::Pulse() {
    // A second sequence would fade the same icon and skip through the buffs twice as fast.
    if (mPulsing) mPulsing->Kill();
    constexpr float dim = 200 / 255.0f;
    const Callback<float> fade(this, [this](float alpha) { ImageExtension::SetAlpha(mIcon, alpha); });
    mPulsing = Tween::Sequence();
    // A round fades to about 78% in 2 seconds, stays there for 1 and returns in 2. The picture
    // changes at its end, at full opacity.
    mPulsing->Append(Tween::Value<float>(this, 1, dim, 2, fade))->AppendInterval(1);
    mPulsing->Append(Tween::Value<float>(this, dim, 1, 2, fade))->AppendCallback({this, &UIBuffItem::ShowNextBuff});
    mPulsing->SetLoops(Tween::Endless)->EndWith(this);
}

void UIBuffItem::ShowNextBuff() {
    ShowIcon();
    if (!VisibleCondition()) Hide();
    // ShowIcon has already moved mBuffIndex on, so this concerns the buff of the following round.
    GameEffects().UpdateWorldBuff(mBuffIndex);  // the next one isn't shown if it has ended
}
