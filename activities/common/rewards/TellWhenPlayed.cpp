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
    // A tween ends by itself. The event, which outlives the page, would have to keep a timer for each draw.
    Tween::Sequence()->AppendInterval(seconds)->AppendCallback({&event, tell});
}
