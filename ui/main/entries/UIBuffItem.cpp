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
    mSelfProtectEndTime = Truncate64(GameEffects().GetProtectedStateEndTime());
    mTimeLeft->Until(mSelfProtectEndTime, {this, &UIBuffItem::ProcessBuff});
    if (TimeHelper::GetWorldTimestampInSec() >= mSelfProtectEndTime) return ProcessBuff();
    mTime->SetActive(true);
    SetBuffSpr();
}

void UIBuffItem::ProcessBuff() {
    mTime->SetActive(false);
    mGlow->SetActive(GameEffects().HasWorldBuff());
    if (!VisibleCondition()) Hide();
    mBuffIndex = 0;
    SetBuffSpr();
    PlayAni();
}

void UIBuffItem::SetBuffSpr() {
    std::string icon = "buff_city_protect";
    if (TimeHelper::GetWorldTimestampInSec() >= mSelfProtectEndTime) {
        const int32_t count = std::max(GameEffects().GetWorldBuffCount(), 1), shown = std::min(mBuffIndex, count - 1);
        const auto row = World_Buff_ScheduleConfig::GetDataById(GameEffects().GetWorldBuffId(shown));
        icon = row && !row->Icon.empty() ? std::string(row->Icon) : "KDBF_building";
        mBuffIndex = (shown + 1) % count;
    }
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(icon));
}

void UIBuffItem::PlayAni() {
    if (mTween) mTween->Kill();
    constexpr float dim = 200 / 255.0f;
    const Callback<float> fade(this, [this](float alpha) { ImageExtension::SetAlpha(mIcon, alpha); });
    mTween = Tween::Sequence();
    mTween->Append(Tween::Value<float>(this, 1, dim, 2, fade))->AppendInterval(1);
    mTween->Append(Tween::Value<float>(this, dim, 1, 2, fade))->AppendCallback({this, &UIBuffItem::CheckBuff});
    mTween->SetLoops(Tween::Endless)->EndWith(this);
}

void UIBuffItem::CheckBuff() {
    SetBuffSpr();
    if (!VisibleCondition()) Hide();
    GameEffects().UpdateWorldBuff(mBuffIndex);  // the next one isn't shown if it has ended
}
