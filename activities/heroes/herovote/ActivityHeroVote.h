#pragma once
// "Hero Vote": players vote for a hero by sharing him. When the voting has ended, the ranking reveals the heroes.

#include "activities/framework/GameActivity.h"
#include "heroes/core/HeroDefines.h"

namespace HeroVote {

struct HeroVoteRankModel {
    void ParseFrom(const SFSObject& data);

    int32_t HeroId = HeroConst::UNKNOW_HERO_SPEC_ID;  // unknown: the server keeps him secret for now
    int32_t Rank = 0;                                 // from 1; 0: none
    int64_t VoteCount = 0;
    ItemPresenterInfoList Rwd;
};

struct HeroVoteViewModel {
    void ParseFrom(const SFSObject& data);
    bool HasVoted() const { return VoteHeroId != HeroConst::UNKNOW_HERO_SPEC_ID; }
    HeroVoteRankModel OwnRow() const;  // of the hero whom he voted for

    std::vector<HeroVoteRankModel> RankList;
    int32_t VoteHeroId = HeroConst::UNKNOW_HERO_SPEC_ID;
    int64_t VoteHeroScore = 0;
    int64_t StageChangeTime = 0;  // world seconds: until then he can vote
};

class ActivityHeroVote : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    HeroVoteViewModel ViewModel;
    Subject<> Changed;

    bool IsVoteStage() const;
    void GetViewData();                                             // requests ViewModel
    static bool CheckSharing();                                     // tells him if nothing can be shared
    void HeroVote(int32_t heroId);                                  // shares him, and then votes for him
    void ShareHero(int32_t heroId, Callback<> onShared = nullptr);  // also called from a hero's card

    bool CanShow() override;
    std::string GetTipStr() override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override;

private:
    void SendVote(int32_t heroId);
};

}  // namespace HeroVote
