/*
 * Fills the pop-ups of strongholds, mines and material tiles. Each static Open creates its view
 * and fills it from the model, and for strongholds and mines the buttons follow from IsMine() and
 * TileOwnerType. Their info button leads to FourKingStatusView, which asks for the tile's status
 * and draws its page from the reply in Show.
 */
#include "worldmap/fourkings/FourKingTileViews.h"

#include "activities/battles/fourking/FourKingModels.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/contested/ContestedTileStatusView.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

using namespace TileDetailViewHelper;

namespace {

std::string CampOf(const FourKingBaseTileModel& tile) {
    return FourKings::FourKingCampModel::GetCampName(tile.CampId.Value());
}

// One reply is read in two parts: Holder takes its own fields first, and then these three are
// added.
struct FourKingStatusModel : ContestedTileStatusView::Holder {
    std::string KingdomName;
    int32_t Hour = 0, Score = 0;  // for how long its holder has had it, and what each hour brings

    explicit FourKingStatusModel(const SFSObject& reply) : Holder(reply) {
        reply.Take("kingdom", KingdomName).Take("hour", Hour).Take("score", Score);
    }
};

class FourKingStatusView : public ContestedTileStatusView {
public:
    // The tile is stored before the request goes out, because Show gets only the reply and reads
    // the camp and the kind of tile from mTile.
    void RequestStatus(const Ref<FourKingBaseTileModel>& tile) {
        mTile = tile;
        Ask(tile, tile->Name());
    }

private:
    void OnCLickedHelpItem() override {
        constexpr int32_t helpLinkId = 45246;
        GameHelpSpec::ShowSingleFAQByHelpLinkId(helpLinkId);
    }
    void Show(const SFSObject& reply) override {
        const FourKingStatusModel status(reply);
        // "Brings {0:N0} {0:point|points} for each hour."
        const std::string score = Lang::GetString("Qunxiongzhengba_29", status.Score);
        // "Held for {0} full {0:hour|hours}."
        const std::string hours = Lang::GetString("Qunxiongzhengba_44", status.Hour);
        ShowKingdom(CampOf(*mTile));
        ShowHolder(status);
        // The player's view of a mine has one line, a stronghold's has two. With Hour 3 and Score
        // 500, a stronghold shows "Held for 3 full hours." above "Brings 500 points for each
        // hour.", and a mine only the second.
        ShowFacts(mTile->IsMine() ? score : hours + "\n" + score);
    }

    Ref<FourKingBaseTileModel> mTile;
};

}  // namespace

// ---- strongholds and mines ----

void BigMapFourKingBaseTileView::Open(const Ref<FourKingBaseTileModel>& model) {
    ShowBigMapView<BigMapFourKingBaseTileView>()->ShowBuilding(model);
}

void BigMapFourKingBaseTileView::ShowBuilding(const Ref<FourKingBaseTileModel>& model) {
    // Runs on a later tap, when ShowBuilding has long returned, so it keeps its own Ref to the
    // model.
    const Callback<> showInfo = [model] {
        UIManager::CreateActionBarView<FourKingStatusView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
            ->RequestStatus(model);
    };
    const std::string camp = CampOf(*model);
    ShowTile(model, model->Name());
    // "Side: ", and for a free stronghold a text of its own, which says the same so far.
    mAllianceTitleText->SetText(
        Lang::GetString(model->HasOwner() || model->IsMine() ? "Qunxiongzhengba_28" : "Qunxiongzhengba_27"));
    mAllianceNameText->SetText(camp.empty() ? "~" : camp);
    // This lambda captures by reference, so it is valid only while ShowBuilding runs. The
    // callbacks of the buttons must not borrow its locals.
    ResetButtons(showInfo, [&] {
        AddInfo(showInfo);
        if (model->IsMine())
            AddMineButtons(model->TileOwnerType);
        else
            AddStrongholdButtons(model->TileOwnerType);
        // Only a tile of another player can be scouted: a free, own or allied one gets no such
        // button. It is added last, after the buttons of either kind.
        if (model->TileOwnerType == EnumTileOwnerType::PlayerOther) AddScoutButton("108605");  // "Scout"
    });
}

// The last branch takes free strongholds and those of other players alike. The latter also get the
// scout button from ShowBuilding.
void BigMapFourKingBaseTileView::AddStrongholdButtons(EnumTileOwnerType owner) {
    if (owner == EnumTileOwnerType::PlayerSelf)
        AddAction("108724", ShowOccupiedTroopInfo);  // "Troops"
    else if (owner == EnumTileOwnerType::PlayerAlliance)
        AddReinforcement();
    else
        AddAttack();
}

// An ally's mine can't be reinforced, unlike an ally's stronghold: its attack button only explains
// this in a toast. For the other owners, attacking and reinforcing open the same march view under
// different labels.
void BigMapFourKingBaseTileView::AddMineButtons(EnumTileOwnerType owner) {
    if (owner == EnumTileOwnerType::PlayerAlliance) {
        AddAction("108607", [] { ToastOf("Qunxiongzhengba_34"); });  // "Attack", "Only the player who holds this..."
    } else if (owner == EnumTileOwnerType::PlayerSelf) {
        AddAction("133169", ShowMarchView);          // "Reinforce"
        AddAction("108724", ShowOccupiedTroopInfo);  // "Troops"
    } else {
        AddAction("108607", ShowMarchView);  // "Attack"
    }
}

// ---- materials ----

void BigMapFourKingMaterialTileView::Open(const Ref<FourKingMaterialTileModel>& model) {
    const auto view = ShowBigMapView<BigMapFourKingMaterialTileView>();
    const std::string name = Lang::GetString("Qunxiongzhengba_13");  // "Materials"
    view->AttachTo(model, name);
    view->mTemplate->SetShareInfo(name);
    // Materials are shown without the details part, and the null callback below means that there
    // is no info to open either.
    view->mDetails->SetActive(false);
    view->ResetButtons(nullptr, [&] { view->AddAction("Qunxiongzhengba_45", ShowMarchView); });  // "Explore"
}
