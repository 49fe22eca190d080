#include "player/friends/SocialPlayerItem.h"

#include "app/localization/TimeTexts.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/AsTyped.h"

void SocialPlayerItem::OnBind(Binder& node) {
    node("mPlayerHead", mPlayerHead, [this] { OnHead(); });
    node("Texts/Name/mSprAlliance", mSprAlliance)("Texts/Name/mLblName", mLblName)("Texts/mLblPlace", mLblPlace);
    node("Texts/Power/mLblPower", mLblPower)("Texts/Power/mLblOnline", mLblOnline);
}

void SocialPlayerItem::Show(const SocialPlayerModel& player, bool withPresence) {
    mPlayerHead->SetPlayerInfo(player.Uid, player.PicVer);
    mSprAlliance->SetActive(!player.AllianceIcon.empty());
    if (!player.AllianceIcon.empty()) mSprAlliance->SetSprite(SpriteCollectionManager::GetSprite(player.AllianceIcon));
    mLblName->SetText(AsTyped(player.GetDisplayName()));
    mLblPlace->SetText(player.PlaceText());
    mLblPower->SetText(NumberText(player.Power, "N0"));

    mLblOnline->SetActive(withPresence);
    mLblOnline->SetStyle(player.IsOnline ? TextStyleEnum::KEL_Green_W1_Normal_ : TextStyleEnum::Gray_Button_Normal_);
    mLblOnline->SetText(player.IsOnline ? Lang::GetString(Lang::Online)
                                        : TimeHelper::GetTimePassDescriptionBySeconds(
                                              TimeHelper::GetWorldTimestampInSec() - player.LastOnlineTime));
}
