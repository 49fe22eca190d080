/*
 * Gives other features a narrow view of the short campaign, read from the containers of
 * RTSPlugSystem at each call. Without that system the numbers are 0 and the rewards empty.
 */
#include "battle/modes/RTSPlugProgress.h"

#include "app/KelSystemManager.h"
#include "battle/modes/RTSPlugScene.h"
#include "battle/modes/plug/RTSPlugMainView.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "progression/tutorial/GuideProvider.h"

namespace {

Ptr<RTSPlugSystem> Plug() { return Systems().RTSPlug(); }

}  // namespace

int32_t RTSPlugProgress::CurrentChapter() { return Plug() ? Plug()->GameContainer.CurChapter : 0; }
int32_t RTSPlugProgress::CurrentPosition() { return Plug() ? Plug()->GameContainer.CurPos : 0; }
int32_t RTSPlugProgress::MaxPosInChapter() { return Plug() ? Plug()->GameContainer.MaxPosInChapter : 0; }

ItemPresenterInfoList RTSPlugProgress::LevelRewards(int32_t id) {
    // Null stands for a missing system as well as for an unknown id; both give an empty list.
    Ptr<RTSDynamicGameLevelData> level = Plug() ? Plug()->GameContainer.GetGameLevelDataById(id) : nullptr;
    return level ? level->RewardsInfo : ItemPresenterInfoList();
}

void RTSPlugProgress::SetJumpNextChapter(bool jumps) {
    // In the chapter MaxChapter the flag becomes false even if `jumps` is true, so an earlier true
    // is cleared too.
    if (Plug()) Plug()->MapContainer.IsJumpNextChapter = jumps && CurrentChapter() != RTSPlugMapContainer::MaxChapter;
}

bool RTSPlug::IsInRoom() { return RTSPlugSystem::CheckAnimationScene(); }

void RTSPlug::AddMainView(UIContainer& view, Ptr<Node> parent) {
    if (GuideProvider::IsInNewer())
        view.AddSubitemToNode<RTSPlugMainViewGuideView>(parent);
    else
        view.AddSubitemToNode<RTSPlugMainView>(parent);
}
