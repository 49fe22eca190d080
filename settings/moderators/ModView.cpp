/*
 * Shows a moderator when the next gold is due, lets him claim it and opens the windows for naming
 * and listing others. The view keeps no times itself: it asks ModController for them, and
 * ShowNextGold redraws the button and countdown from there, after a reply and once a second. A
 * claim leads to a new request, which starts the next countdown.
 */
#include "settings/moderators/ModView.h"

#include "app/specs/GameHelpSpec.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "settings/moderators/MODManagerPopUpView.h"
#include "settings/moderators/ModController.h"
#include "ui/ViewParts.h"

namespace {
constexpr int32_t namesModerators = 4;  // the GMFlag of who may name others
}

void ModView::Open() { UIManager::CreateActionBarView<ModView>(); }

// "Moderators"
void ModView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(132005)); }

void ModView::OnBind(Binder& node) {
    using Tab = MODManagerPopUpView::Tab;
    node("mBtn1", mClaimButton, [this] { ModController::Instance().SendGetReward({this, &ModView::AskForNextGold}); });
    node("mLblCD", mNextGold)("mBtn2", &GameHelpSpec::ShowFaq);
    node("mBtn3", mModeratorsButton, [] { MODManagerPopUpView::Open(Tab::List); });
    node("mBtn4", mNameButton, [] { MODManagerPopUpView::Open(Tab::Naming); });
}

void ModView::OnInitializeComponent() {
    const bool mayName = Me().GMFlag == namesModerators;
    mModeratorsButton->SetActive(mayName);
    mNameButton->SetActive(mayName);
    // The countdown needs redrawing though no reply comes in. The timer belongs to the view's
    // Disposables, so it doesn't outlive the view.
    Timer::Every(1, {this, &ModView::ShowNextGold}).AddTo(Disposables());
    // Shows at once what the controller still knows from an earlier view, before the reply to the
    // request below.
    ShowNextGold();
    AskForNextGold();
}

void ModView::AskForNextGold() { ModController::Instance().SendGetRewardInfo({this, &ModView::ShowNextGold}); }

void ModView::ShowNextGold() {
    const ModController& mod = ModController::Instance();
    mClaimButton->SetInteractable(mod.CanClaim());
    // Whole seconds left: 90500 ms at world second 60 gives 30.5, cut to 30. While the time is
    // unknown this is far below zero, and the text stays empty.
    const int32_t left = Truncate32(mod.nextRewardTime / 1000 - TimeHelper::GetWorldTimestampInSec());
    // "Next gold in {0}: {1:N0}"
    mNextGold->SetText(mod.nextRewardTime > 0 && left > 0
                           ? Lang::GetString(132006, TimeHelper::GetFullTimeStringBySeconds(left), mod.rewardGold)
                           : "");
}
