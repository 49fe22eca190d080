/*
 * Keeps a panel of the main screen in step with the fight the player is visiting. The stage text
 * follows a subscription to the data from the login, while a timer polls the end time and the
 * map's centre tile once a second for the countdown and the two bars. The exit button asks first,
 * then sends the city home through the activity.
 */
#include "activities/alliances/bigsmash/BigSmashInfoItem.h"

#include "activities/alliances/bigsmash/BigSmashActivity.h"
#include "activities/alliances/bigsmash/BigSmashDataProvider.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "worldmap/bigsmash/BigSmashTiles.h"
#include "worldmap/core/tiles/TileModelManager.h"

bool BigSmashInfoItem::VisibleCondition() const { return User().IsBigSmash(); }

void BigSmashInfoItem::OnBind(Binder& node) {
    node("Rows/Top/Custom", mStage)("Rows/Top/Time", mTimeLeft);
    node("Rows/Garrison/GarrisonBar", mGarrisonBar)("Rows/Garrison/GarrisonBar/GarrisonValue", mGarrisonValue);
    node("Rows/Defence/DefenceBar", mDefenceBar)("Rows/Defence/DefenceBar/DefenceValue", mDefenceValue);
    node("Exit", [] {
        // "Leave the battlefield, and move your city home?"
        UIManager::CreateConfirmAlert(Lang::GetString("pve_event_27"), &BigSmash::BigSmashActivity::CrossBattlefield);
    });
}

void BigSmashInfoItem::OnInitializeComponent() {
    const BigSmashDataProvider& field = Systems().Player()->BigSmashDataProvider;
    // Watching the stage number alone is enough: ParseFrom reads the total before it, so both
    // values are new when this runs.
    const auto showStage = [this, &field] {
        // "Stage {0}/{1}"
        mStage->SetText(Lang::GetString("pve_event_26", field.CurCustom.Value(), field.TotalCustom.Value()));
    };
    field.CurCustom.Subscribe({this, showStage}).AddTo(Disposables());
    mTimeLeft->Pattern = Lang::GetString(Lang::TimeLeftBefore) + "{0}";
    Timer::Every(1, {this, &BigSmashInfoItem::ShowBars}).AddTo(Disposables());
    ShowBars();
}

// The main screen may stay the same from one battlefield to the next, and so may this panel. The bars stay as they are
// until the map knows the centre.
void BigSmashInfoItem::ShowBars() {
    // The timer goes on ticking while the panel doesn't apply, so each tick checks this again.
    if (!VisibleCondition()) return;
    mTimeLeft->Until(Systems().Player()->BigSmashDataProvider.EndTime);
    const auto centres = Systems().WorldMap()->Tiles().GetModelsByType(EnumTileType::BIG_SMASH_CENTER);
    const Ptr<BigSmashCityTileModel> centre = centres.empty() ? nullptr : Cast<BigSmashCityTileModel>(centres.front());
    if (!centre) return;
    // The bar takes the share as a fraction and the text as a percentage: 0.255 moves the slider
    // to 0.255 and reads 25.50%.
    const auto show = [](Ptr<Slider> bar, Ptr<StyledText> value, int32_t left, int32_t total) {
        const double share = BarFill::Share(left, total);
        bar->SetValue(share);
        value->SetText(Format("{0:#0.00}%", share * 100));
    };
    show(mGarrisonBar, mGarrisonValue, centre->CurHp, centre->MaxHp);
    show(mDefenceBar, mDefenceValue, centre->CurDefence(), centre->MaxDefence);
}
