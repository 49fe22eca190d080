/*
 * Fills the pop-ups of the national war's tiles: flags and outposts, supply crates, and the city
 * of the last winner. Each Open shows its view and hands it the tile, and the view first shows
 * what the tile already knows. The crate and the city then request their details, and the
 * callbacks fill in the rest. For flags and outposts the work lies in choosing the buttons, by
 * owner, kind of tile and protection.
 */
#include "worldmap/nationalwar/NationalWarTileViews.h"

#include "activities/battles/nationalwar/NationWarDataProvider.h"
#include "app/specs/SmallSpecs.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

using namespace TileDetailViewHelper;

// ---- flags and outposts ----

void NationalWarBaseTileView::Open(const Ref<NationalWarBaseTileModel>& model) {
    ShowBigMapView<NationalWarBaseTileView>()->ShowBuilding(model);
}

void NationalWarBaseTileView::ShowBuilding(const Ref<NationalWarBaseTileModel>& model) {
    ShowTile(model, model->Name());
    // The lambda borrows the model by reference, so it is only good for a call made before
    // ResetButtons returns.
    ResetButtons(/*showInfo=*/nullptr, [&] { AddButtons(*model); });
}

void NationalWarBaseTileView::AddButtons(const NationalWarBaseTileModel& tile) {
    using enum EnumTileOwnerType;
    const NationWarDataProvider& field = Systems().Player()->NationWarDataProvider;
    const bool isMainFlag = tile.TileType == EnumTileType::NATIONAL_WAR_MAIN_FLAG;
    const bool isOutpost = tile.TileType == EnumTileType::NATIONAL_WAR_BUILD;
    const bool isProtected = field.HasFlagProtect(tile);
    // An owner type not listed here gets no buttons.
    switch (tile.TileOwnerType) {
        case PlayerNone: {
            // An unowned flag of one's own side can't be attacked. Protection counts only for the
            // enemy's main flag; an ordinary enemy flag is open even with it.
            const bool isOpenFlag = !field.IsSelfSide(tile.Side) && !(isMainFlag && isProtected);
            if (isOutpost || isOpenFlag) AddAttack();
            return;
        }
        case PlayerOther:
            // A flag that another player of one's own server holds offers no attack. An outpost
            // does, whoever holds it.
            if (isOutpost || !tile.IsHeldByOwnServer()) AddAttack();  // the enemy's are never protected
            return;
        case PlayerSelf:
            AddAction("108724", ShowOccupiedTroopInfo);  // "Troops"
            AddAction("108572", SendTroopsBack);         // "Recall"
            return;
        case PlayerAlliance:
            AddAction("108724", ShowOccupiedTroopInfo);  // "Troops"
            // The main flag takes reinforcements even under protection, an ordinary flag only
            // without it, and an outpost none.
            if (isMainFlag || (!isOutpost && !isProtected)) AddReinforcement();
    }
}

// ---- boxes ----

void NationalWarBoxTileView::Open(const Ref<NationalWarBoxTileModel>& model) {
    ShowBigMapView<NationalWarBoxTileView>()->ShowBox(model);
}

void NationalWarBoxTileView::ShowBox(const Ref<NationalWarBoxTileModel>& model) {
    static constexpr size_t dropCards = 3;
    // Name and picture don't wait for the server; only the drops come with the detail.
    ShowPrey(model, Lang::GetString("strongest_country_61"), NationalWarBoxAsset());  // "Supply Crate"
    PlaySound("mob_miniboss");
    RequestDetail<NationalWarBoxDetailModel>(
        {this, [this](const Ref<NationalWarBoxDetailModel>& box) { ShowDrops(box->RewardInfo, dropCards); }});
}

// ---- the last winner ----

void NationalWaWinnerTileView::Open(const Ref<CityTileModel>& model) {
    ShowBigMapView<NationalWaWinnerTileView>()->ShowWinner(model);
}

void NationalWaWinnerTileView::OnBind(Binder& node) {
    BigMapPlayerView::OnBind(node);
    for (const char* line : {"mPowerLayout", "mKillLayout"})
        Root()->Find(Format("Details/Lines/{0}", line))->SetActive(false);
}

void NationalWaWinnerTileView::ShowWinner(const Ref<CityTileModel>& city) {
    // The title carries the alliance, while the favourite and the shared text below use the bare
    // player name.
    AttachTo(city, city->UserNameWithAllianceAsn());
    mTemplate->FavoriteName = city->PlayerName;
    mTemplate->SetShareInfo(city->PlayerName, city->Level);
    mButtons->Clear();
    // Others may only look at a city under a yellow shield. The winner's stands there for just that, and so always has
    // one.
    if (IsLookAtCurrentBattleField() && city->ShouldShowYellowShield())
        AddAction("strongest_country_33", [this, city] {  // "Visit"
            // The button is there before the detail is requested, so it may be pressed while mLord
            // is still empty; then nothing happens.
            if (mLord) ClickVisitBuilding(*this, mLord->Uid, city->LocationId);
        });
    SetWaitingVisible(true);
    // Captures the city's Ref by value, which keeps the model alive until the reply comes.
    RequestDetail<PlayerTileDetailModel>([this, city](const Ref<PlayerTileDetailModel>& detail) {
        ShowLord(detail, *city);
        // Has to follow ShowLord, so that the line stays hidden whatever that call does with it.
        mProfessionLine->SetActive(false);
        // Not IsCrossEnemy as for other cities: that needs the raids' event.
        mServerValueText->SetText(
            ServerSpec::Label(city->IsFromOtherBattleField() ? city->OldServerId : city->ServerId));
    });
}
