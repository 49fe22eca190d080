/*
 * Shows a page with the time of the event and one button, which leaves for the map and has the
 * jumper look for a field monster of type 7.
 */
#include "activities/hunts/nian/KillNianActivity.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "worldmap/TileType.h"

namespace KillNian {

namespace {

class KillNianView : public UIItem {
    void OnBind(Binder& node) override {
        node("mNodeTime", mTime);
        node("Buttons/mBtnBuff", &KillNianView::GoHunting);
    }
    void OnInitializeComponent() override { mTime->SetGameActivity(GetActivity<KillNianActivity>()); }

    void GoHunting() {
        constexpr int32_t nian = 7;  // as in WorldFindMonsterCommand
        // The windows close before the jump, so that they don't cover the map it leads to.
        UIManager::BackToUIMain();
        WorldMapFindTargetJumper({.TileType = EnumTileType::FieldMonster,
                                  .mLevelType = FindLevelType::CrusadeLevelFromBuff,
                                  .MonsterType = nian})
            .Goto();
    }

    Ref<ActivityCommonTimeNode> mTime;
};

}  // namespace

ACTIVITY_MAKER(KillNianActivity, KillNianView)

}  // namespace KillNian
