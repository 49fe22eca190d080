/*
 * Fills the views for reports about a scout who came by, a captured place, resources from an ally
 * and a weapon of an alliance. The first three show their person through a shared
 * ReportPersonItem: Show sets the name, the detail and the place, and ShowHead sets the head and
 * what a tap on it does. Lists of troops and resources become rows of the kinds in ReportRows,
 * which get their index for the shading. Each SetData reads everything from the report it is
 * given, and only the person item keeps values for later taps.
 */
#include "social/reports/views/ReportItems.h"

#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemHelper.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/profile/PlayerInfoBtnView.h"
#include "social/reports/views/ReportRows.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumTileType;

// The throne and its turrets have their own sentences; any other type of tile shares the general
// one.
const char* OccupationKey(EnumTileType place) {
    switch (place) {
        case Throne: return "105712";     // "Your troops hold the throne."
        case Trebuchet: return "105713";  // "Your troops hold the turret."
        default: return "report_occupied";
    }
}

}  // namespace

// ---- a person ----

void ReportPersonItem::OnBind(Binder& node) {
    node("Head", [this] { mOnHeadClicked(); });
    node("Head/mSprDefaultHead", mDefaultHead)("Head/PlayerHead", mPlayerHead);
    node("Texts/mLblPlayerName", mPlayerName)("Texts/mLblAbout", mDetail);
    // The handler is bound once and reads the members at the time of the tap, so it follows the
    // latest Show. A point id of 0 means that there is no place to go to, and the tap does
    // nothing.
    node("mNodePosBG", [this] {
        if (mPointId > 0) GoToPlace(mPointId, mServerId, mOpensTile);
    });
    node("mNodePosBG/mLblPlayerPoint", mPlace);
}

void ReportPersonItem::Show(const std::string& name, const std::string& detail, int32_t pointId, int32_t serverId,
                            bool opensTile) {
    mPointId = pointId;
    mServerId = serverId;
    mOpensTile = opensTile;
    mPlayerName->SetText(AsTyped(name));
    // An empty detail hides its label, as for a scout, who is shown without a level.
    mDetail->SetActive(!detail.empty());
    mDetail->SetText(detail);
    mPlace->SetText(PlaceText(pointId));
}

// A picVer above 0 stands for a picture of the player's own, which is looked up by uid; otherwise
// the default head is shown. The callback is replaced on each call, also by the null default, so a
// handler from an earlier report can't stay behind.
void ReportPersonItem::ShowHead(const std::string& uid, int32_t picVer, Callback<> onClicked) {
    mOnHeadClicked = onClicked;
    mDefaultHead->SetActive(picVer <= 0);
    mPlayerHead->SetActive(picVer > 0);
    if (picVer > 0) mPlayerHead->SetPlayerInfo(uid, picVer);
}

// The picture goes into the node of the default head, which ShowHead hides for a picVer above 0.
// It is therefore only visible while that node is active.
void ReportPersonItem::ShowPicture(const std::string& sprite) {
    constexpr float size = 72;
    mDefaultHead->SetSprite(SpriteCollectionManager::GetSprite(sprite));
    ItemHelper::AutoScaleBySize(mDefaultHead, size);
}

// ---- what a scout saw ----

// ---- who scouted the player ----

void MailDetectedByPlayerItem::OnBind(Binder& node) { node("mNodePlayerInfo", mPerson)("mLblDesc", mDescription); }

void MailDetectedByPlayerItem::SetData(const Ref<MailDetectedReportInfoModel>& report) {
    const std::string name = report->ScoutName(), uid = report->FromUid;
    // Name and uid are captured as copies, so the handler doesn't need the report. A tap on the
    // player's own head opens his own info view, one on another player's head opens the view for
    // others, and without a uid nothing happens.
    const auto onHeadClicked = [name, uid] {
        if (uid == Me().Uid) return Systems().Player()->ShowPlayerInfoView("", uid);
        if (!uid.empty()) PlayerInfoBtnView::Open(name, uid);
    };
    mPerson->Show(name, "", report->PointId, report->ServerId, /*opensTile=*/false);
    mPerson->ShowHead(uid, report->PicVer, {this, onHeadClicked});
    mDescription->SetText(report->Contents);
}

// ---- a place that was taken ----

void MailOccupationReportItem::OnBind(Binder& node) {
    node("NodeTitle1/mLblOccupyText", mOccupation)("mSprPoster", mPoster)("mNodePlayer", mPerson);
    node("mLblFailText", mFailNote)("mNodeTitle2", mArmyTitle)("mNodeArmyCell", mArmyRows);
}

void MailOccupationReportItem::SetData(const Ref<MailOccupyReportInfoModel>& report) {
    const EnumTileType place{report->PointType};
    // Despite its name, this is true for the turrets too.
    const bool isThrone = place == Throne || place == Trebuchet;
    mOccupation->SetText(Lang::GetString(OccupationKey(place)));
    if (isThrone) mPoster->SetHotImageId(DarkGroundPoster);
    // Without a user there is nobody to show, so the note takes the place of the person. Exactly
    // one of the two is active.
    mFailNote->SetActive(!report->MailUserInfo);
    mPerson->SetActive(bool(report->MailUserInfo));
    if (const Ref<MailUserInfo>& user = report->MailUserInfo) {
        mPerson->Show(user->Name, Format("Lv.{0}", user->Level), report->PointId, report->ServerId);
        mPerson->ShowHead(user->Uid, user->PicVer);
    }
    // Troops are left out for the throne and the turrets, even if the report has some. The empty
    // list then hides the title as well.
    const MailDetectArms arms = isThrone ? MailDetectArms() : report->Arms;
    mArmyTitle->SetActive(!arms.empty());
    ShowItems<MailDetectArmyCell>(mArmyRows, arms,
                                  [](MailDetectArmyCell& row, const MailDetectArmsModel& each, int index) {
                                      row.SetData(each, false);
                                      row.SetIndex(index);
                                  });
}

// ---- resources from an ally ----

void MailResourceHelpItem::OnBind(Binder& node) { node("mNodePlayerInfo", mPerson)("mNodeResCell", mResourceRows); }

void MailResourceHelpItem::SetData(const Ref<MailInfoModel>& mail) {
    mPerson->Show(WorldMapSpec::GetFormattedPlayerNameFlat(mail->TraderAlliance, mail->FromName), "", mail->PointId,
                  mail->ServerId);
    // No callback is passed, so a tap on the sender's head opens nothing.
    mPerson->ShowHead(mail->FromUid, mail->PicVer);
    ShowItems<MailDetectRewardPreviewCell>(
        mResourceRows, mail->Rewards,
        [](MailDetectRewardPreviewCell& row, const Ref<MailRewardModel>& reward, int index) {
            // The rewards of a mail are plain type, value and id; the factory turns them into the
            // item that the cell can draw. A value of 1500 reads "+ 1,500", with a space that
            // ShowRewards in ReportBlocks doesn't use.
            row.SetData(
                RewardItemFactory::CreateRewardItem(reward->Type, reward->Value, std::to_string(reward->ItemId)),
                "+ " + CountText(reward->Value), /*hasFrame=*/true);
            row.SetIndex(index);
        });
}

// ---- weapons of alliances ----

void MailDetectSuperWeaponItem::OnBind(Binder& node) {
    node("mSprIcon", mIcon)("Texts/mLblName", mName)("Texts/mLblDesc", mDescription);
}

void MailDetectSuperWeaponItem::SetSuperWeapon(const AllianceScienceModel& weapon) {
    // Name and icon are read through Config, so without one the item is left as it is.
    if (!weapon.Config) return;
    mName->SetText(Format("Lv.{0} {1}", weapon.Level, Lang::GetString(weapon.Config->Name)));
    mIcon->SetHotImageId(std::string(weapon.Config->Icon));
    mDescription->SetText(weapon.GetDescription());
}

}  // namespace Mail
