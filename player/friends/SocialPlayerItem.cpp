/*
 * Draws one player into a row or card from the model alone. Show can be called again for another
 * player, so it sets each part anew, including those it hides.
 */
#include "player/friends/SocialPlayerItem.h"

#include "app/localization/TimeTexts.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/AsTyped.h"

void SocialPlayerItem::OnBind(Binder& node) {
    // Looks OnHead up at the press, so the owner may set it after the binding, as FriendItem does.
    node("mPlayerHead", mPlayerHead, [this] { OnHead(); });
    node("Texts/Name/mSprAlliance", mAllianceIcon)("Texts/Name/mLblName", mName)("Texts/mLblPlace", mPlace);
    node("Texts/Power/mLblPower", mPower)("Texts/Power/mLblOnline", mPresence);
}

void SocialPlayerItem::Show(const SocialPlayerModel& player, bool withPresence) {
    mPlayerHead->SetPlayerInfo(player.Uid, player.PicVer);
    mAllianceIcon->SetActive(!player.AllianceIcon.empty());
    if (!player.AllianceIcon.empty()) mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(player.AllianceIcon));
    mName->SetText(AsTyped(player.GetDisplayName()));
    mPlace->SetText(player.PlaceText());
    mPower->SetText(NumberText(player.Power, "N0"));

    // Someone offline without a known visit shows nothing; otherwise the time passed would be
    // counted from 0 and come out as decades.
    mPresence->SetActive(withPresence && (player.IsOnline || player.LastOnlineTime > 0));
    mPresence->SetStyle(player.IsOnline ? TextStyleEnum::KEL_Green_W1_Normal_ : TextStyleEnum::Gray_Button_Normal_);
    mPresence->SetText(player.IsOnline ? Lang::GetString(Lang::Online)
                                       : TimeHelper::GetTimePassDescriptionBySeconds(
                                             TimeHelper::GetWorldTimestampInSec() - player.LastOnlineTime));
}
