/*
 * Reads a player's tent, draws its plate and runs its pop-up, where ownership decides most of what
 * appears. The owner's id is in the tile's own data, so IsMyTile needs no request; the owner's
 * name, the end time and the right to call for help come with the detail. The buttons are
 * therefore built twice, when the pop-up opens and when the detail arrives.
 */
#include "worldmap/seasonal/NewYearActivePosTile.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/springfestival/NewYearActive.h"
#include "app/localization/TimeTexts.h"
#include "config/general/PlayerTables.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

void NewYearActivePosDetailModel::ParseFrom(const SFSObject& data) {
    // A reply without this object changes nothing, and an EndTime still at 0 keeps the countdown
    // hidden.
    if (const SFSObject tent = data.GetSFSObject("s_p_a_d"))
        tent.Take("name", Name).Take("end_time", EndTime).Take("c_h", CanCallHelp);
}

void NewYearActivePosTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    OwnerUid = reader.EnsureGetString("owner_id");
}

bool NewYearActivePosTileModel::IsMyTile() const { return OwnerUid == WorldMapSpec::GetPlayerOwnUid(); }

TileAsset NewYearActivePosTileRender::Body() {
    return WorldMapRenderCacheManager::Asset("worldmapresourcetiles/prefab/yingdi", "YingDi");
}

void NewYearActivePosHud::OnBind(Binder& node) {
    node("NamePic", mNameplate);
    node("NamePic/NamePic2", mNameOrnament);
    node("NamePic/PlayerNameText", mPlayerNameText);
}

void NewYearActivePosHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<NewYearActivePosTileModel> tent = Cast<NewYearActivePosTileModel>(model);
    // A model of another type and another player's tent end alike: the plate is hidden and no
    // decoration is looked up.
    const bool isMine = tent && tent->IsMyTile();
    mNameplate->SetActive(isMine);
    if (!isMine) return;
    const auto worn =
        Systems().Player()->OwnPersonalDecoProvider.GetActivedPersonalDeco(EnumPersonalCategory::Nameplate);
    // When no nameplate is worn, null is passed in place of a row.
    ShowNameplate(worn ? IndividuationConfig::GetDataById(worn->Id) : nullptr, mNameplate, mNameOrnament);
    mPlayerNameText->SetText(Lang::GetString("166232"));  // "Your tent"
}

// ---- its pop-up ----

void BigMapNewYearActivePosTileView::Open(const Ref<NewYearActivePosTileModel>& model) {
    ShowBigMapView<BigMapNewYearActivePosTileView>()->ShowTent(model);
}

void BigMapNewYearActivePosTileView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("Details/mLblCountDown", mTimeLeft);
}

void BigMapNewYearActivePosTileView::ShowTent(const Ref<NewYearActivePosTileModel>& tent) {
    mTent = tent;
    // Another player's tent has an empty title until the detail brings his name.
    AttachTo(tent, tent->IsMyTile() ? Lang::GetString("166232") : "");  // "Your tent"
    mTemplate->SetLineActive(false);
    SetWaitingVisible(true);
    RequestDetail<NewYearActivePosDetailModel>({this, &BigMapNewYearActivePosTileView::ShowDetail});
    // The buttons don't wait for the reply. The call for help can appear already if the tile still
    // holds an earlier detail that allows it.
    ResetButtons();
    PlaySound("outdoor_plain");
}

void BigMapNewYearActivePosTileView::ShowDetail(const Ref<NewYearActivePosDetailModel>& detail) {
    // Attached a second time to replace the empty title; his own tent has its title from the
    // start.
    if (!mTent->IsMyTile()) AttachTo(mTent, Lang::GetString("166237", detail->Name));  // "{0}'s tent"
    ResetButtons();
    mTimeLeft->SetActive(detail->EndTime > 0);
    mTimeLeft->Pattern = Lang::GetString("springfes_time");
    mTimeLeft->Write = &TimeHelper::FormatDisplayTimeInSec;
    mTimeLeft->UntilMs(detail->EndTime);
}

void BigMapNewYearActivePosTileView::ResetButtons() {
    // Cleared first because this runs again when the detail arrives, and the buttons would
    // otherwise be doubled.
    mButtons->Clear();
    if (!IsLookAtCurrentBattleField()) return;
    if (mTent->IsMyTile()) AddOwnButtons();  // allies set out from his call in the chat
    TileDetailButtonHelper::CheckAddAllianceMark(*this);
}

void BigMapNewYearActivePosTileView::AddOwnButtons() {
    using namespace TileDetailViewHelper;
    // With a march of his occupying this tent he can look at its troops; otherwise he is offered
    // to send some.
    if (World().MarchController().GetMyMarchQueneEntry(mTent->LocationId, EnumMarchState::StateOccupy))
        AddAction("108724", ShowOccupiedTroopInfo);  // "Troops"
    else
        AddAction("115154", ShowMarchView);  // "Set out"
    if (!mTent->DetailModel || !mTent->DetailModel->CanCallHelp) return;
    AddAction("165216", [this] {  // "Call for help"
        // The event is looked up at the press, and if it is gone by then nothing is sent.
        if (const auto event = GetActivity<SpringFestival::NewYearActive>()) event->SendHelpMsg(mTent->LocationId);
    });
}
