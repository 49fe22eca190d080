#pragma once
// "League": its page is the league's ranking. Its lesson is switched off, as most are (see GuideSectionTables.h).

#include "activities/framework/GameActivity.h"

namespace League {

class LeagueRankActivityInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
};

class LeagueRankActivity : public GameActivity<LeagueRankActivityInfo> {
public:
    using GameActivity::GameActivity;

    // For RankDataProvider, which keeps the ranking: others ask there.
    void SendLeagueRankInfoCommand(Callback<SFSObject> onDone);
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void TryStartLeagueGuide();  // when he first comes home

private:
    bool CanStartGuide() const;
};

}  // namespace League
