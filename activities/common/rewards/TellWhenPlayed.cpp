#include "activities/common/rewards/TellWhenPlayed.h"

#include "activities/framework/GameActivity.h"
#include "engine/anim/Tween.h"
#include "ui/core/UIManager.h"

void TellWhenPlayed(IGameActivity& event, double seconds, const ItemPresenterInfoList& won, Callback<> show) {
    const auto tell = [won, show] {
        if (show.IsLive())
            show();
        else if (!won.empty())
            UIManager::CreateGetRewardListAlert(won);
    };
    // The event lives on, and would keep a timer for each draw.
    Tween::Sequence()->AppendInterval(seconds)->AppendCallback({&event, tell});
}
