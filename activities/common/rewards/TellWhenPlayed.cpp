#include "activities/common/rewards/TellWhenPlayed.h"

#include "activities/framework/GameActivity.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "ui/core/UIManager.h"

namespace {

struct PlayedDraw {
    double end;  // in game time
    ItemPresenterInfoList won;
    Callback<> show;
};

// Looks each frame whether the draw has been played, or its page has closed. The event outlives the page.
void Watch(IGameActivity& event, const PlayedDraw& draw) {
    if (!draw.show.IsLive()) {
        if (!draw.won.empty()) UIManager::CreateGetRewardListAlert(draw.won);
    } else if (Clock::GameTime() >= draw.end) {
        draw.show();
    } else {
        Timer::Post({&event, [&event, draw] { Watch(event, draw); }});
    }
}

}  // namespace

void TellWhenPlayed(IGameActivity& event, double seconds, const ItemPresenterInfoList& won, Callback<> show) {
    Timer::Post({&event, [&event, draw = PlayedDraw{Clock::After(seconds), won, show}] { Watch(event, draw); }});
}
