#include "activities/common/rewards/TellWhenPlayed.h"

#include "activities/framework/GameActivity.h"
#include "engine/time/Timer.h"
#include "ui/core/UIManager.h"

void TellWhenPlayed(IGameActivity& event, double seconds, const ItemPresenterInfoList& won, Callback<> show) {
    const auto tell = [won, show] {
        if (show.IsLive())
            show();
        else if (!won.empty())
            UIManager::CreateGetRewardListAlert(won);
    };
    Timer::After(seconds, tell).AddTo(event.Disposables);
}
