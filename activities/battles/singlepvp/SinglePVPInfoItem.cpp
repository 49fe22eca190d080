/*
 * Shows the time and the players left while the user is in a single-player battle, and leaves the
 * battlefield once he has confirmed it. The figures are read from the player's
 * SinglePVPDataProvider, which announces through Changed that it has parsed new ones.
 */
#include "activities/battles/singlepvp/SinglePVPInfoItem.h"

#include "activities/battles/singlepvp/ActivitySinglePVP.h"
#include "activities/battles/singlepvp/SinglePVPDataProvider.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"

bool SinglePVPInfoItem::VisibleCondition() const { return User().IsSinglePVP(); }

void SinglePVPInfoItem::OnBind(Binder& node) {
    node("Texts/Time", mTimeLeft)("Texts/PlayerNum", mPlayerCount)("Exit", [] {
        UIManager::CreateConfirmAlert(Lang::GetString("single_pvp_exit_confirm"),
                                      [] { SinglePvp::ActivitySinglePVP::CrossBattlefield(); });
    });
}

void SinglePVPInfoItem::OnInitializeComponent() {
    mTimeLeft->Pattern = Lang::GetString(Lang::TimeLeftBefore) + "{0}";
    Systems()
        .Player()
        ->SinglePVPDataProvider.Changed.Subscribe({this, &SinglePVPInfoItem::ShowNumbers})
        .AddTo(Disposables());
    // The provider may have been filled before this item existed, so its figures are read once
    // without waiting for Changed.
    ShowNumbers();
}

void SinglePVPInfoItem::ShowNumbers() {
    const SinglePVPDataProvider& field = Systems().Player()->SinglePVPDataProvider;
    // Set again with each change, because the same data that brings the numbers also brings the
    // end time.
    mTimeLeft->Until(field.EndTime);
    // "Players left: {0}/{1}"
    mPlayerCount->SetText(Lang::GetString("tsbg9", field.PlayerNum, field.PlayerTotal));
}
