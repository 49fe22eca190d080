#include "worldmap/seasonal/TurkeyHenHouseTile.h"

#include "activities/alliances/turkey/TurkeyComingActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"

void TurkeyHenHouseTileView::Open(const Ref<TurkeyHenHouseTileModel>& model) {
    ShowBigMapView<TurkeyHenHouseTileView>()->ShowHenHouse(model);
}

void TurkeyHenHouseTileView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("m_dropText", mDropText);
    // "An officer of your alliance lets the turkeys out..."
    node("HelpShiftBtn", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("164243_morvane")); });
    node("Actions/GoButton", [this] {
        CloseAlert();
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeTurkeyComing);
    });
}

void TurkeyHenHouseTileView::ShowHenHouse(const Ref<TurkeyHenHouseTileModel>& house) {
    // What his own alliance has chosen, even if the house is another's. Our game server puts up only his.
    const TurkeyComing::ChooseModel choice = TurkeyComing::CurrentChoice();
    AttachTo(house, Lang::GetString("164298_morvane"));  // "Hen House"
    mTemplate->SetButtonClose(false);
    mTemplate->SetLineActive(false);
    mTemplate->SetFavoriteActive(false);
    // "{0}{1}: {2} {2:wave|waves}"
    mDropText->SetText(Lang::GetString("164254_morvane", "",
                                       TurkeyComing::TurkeyComingSpec::GetModeNameByType(choice.DifficultyLevel),
                                       choice.MaxWave));
}
