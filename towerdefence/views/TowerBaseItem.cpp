/*
 * Shows one tower on a card and reports a click together with that tower. SetData fills in the
 * picture, name, stars and progress, while the owner sets the selection and the upgrade mark
 * separately, as SetData leaves them alone.
 */
#include "towerdefence/views/TowerBaseItem.h"

#include "city/items/bag/BagItemMgr.h"
#include "config/types/GuideTarget.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/views/TDChipViews.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

void TowerBaseItem::SetData(const Ref<TowerItemInfo>& tower) {
    mTower = tower;
    mPicture->SetHotImageId(tower->Cfg.Pic);
    // A tower with 0 stars isn't unlocked yet, so its picture is gray.
    ImageExtension::SetGrayForUI(mPicture, tower->CurStar == 0);
    mName->SetText(Lang::Find(tower->Cfg.Name));
    mStar->SetText(std::to_string(tower->CurStar));

    const std::vector<TowerItemUpStarConsume> costs = tower->NextStarConsumes();
    // The next star may cost other items too, but the bar counts only the tower's own cards: 4
    // held of 10 needed shows 4/10.
    const auto cards = std::ranges::find(costs, tower->Cfg.CardItem, &TowerItemUpStarConsume::ConsumeId);
    mProgress->SetProgress(Bag().GetItemCount(tower->Cfg.CardItem),
                           cards == costs.end() ? 1 : cards->ConsumeNum);  // 1: he has all stars
}

void TowerBaseItem::SetSelect(bool select) {
    // The two backgrounds exclude each other, so both are set each time.
    mSelectedBackground->SetActive(select);
    mNormalBackground->SetActive(!select);
}

void TowerBaseItem::SetUpgrade(bool upgrade) { mUpgradeMark->SetActive(upgrade); }

void TowerBaseItem::OnBind(Binder& node) {
    node("BG", mBackground, [this] { ClickCallback(mTower); });
    node("BG/mSelectBg", mSelectedBackground)("BG/mNormalBg", mNormalBackground);
    node("Content/mTower", mPicture)("Content/mLblName", mName);
    node("Content/Star/Image/mStar", mStar)("Content/Star/mProgress", mProgress);
    node("mUpgrade", mUpgradeMark);
}

void TowerBaseItem::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    mGuide.AddIdentify(mBackground, {Towerbaseitem_3080, Towerbaseitem_6030});
}
