/*
 * Keeps the state of the hero vote and sends its requests. A panel reply replaces the whole
 * ViewModel, and Changed then tells the listeners to redraw. Voting is a chain: HeroVote shares
 * the hero, the finished share triggers SendVote, and an accepted vote is noted at once and
 * followed by a fresh panel request. StageChangeTime splits the event into voting and result, and
 * 0 means that no panel has told it yet.
 */
#include "activities/heroes/herovote/ActivityHeroVote.h"

#include "activities/heroes/herovote/ActivityHeroVoteView.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformShareHelper.h"
#include "app/platform/PublishHelper.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroModeConfig.h"
#include "ui/alerts/ToastOf.h"

namespace HeroVote {

ACTIVITY_MAKER(ActivityHeroVote, ActivityHeroVoteView)

// ---- models ----

void HeroVoteRankModel::ParseFrom(const SFSObject& data) {
    data.Take("h_id", HeroId).Take("s", VoteCount).Take("r", Rank);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rwd"));
}

void HeroVoteViewModel::ParseFrom(const SFSObject& data) {
    *this = {};
    data.TakeSeconds("v_e_t", StageChangeTime);
    // The model was reset just before, so a reply without "h_id" leaves the hero unknown, and
    // HasVoted is false.
    if (data.ContainsKey("h_id")) data.Take("h_id", VoteHeroId).Take("s", VoteHeroScore);
    for (const SFSObject& row : data.GetSFSArray("rank_list").Objects()) RankList.emplace_back().ParseFrom(row);
}

HeroVoteRankModel HeroVoteViewModel::OwnRow() const {
    // Secret rows carry the same unknown id as a missing vote. Without the HasVoted check, a
    // player who hasn't voted would get the first secret row as his own.
    const auto row = std::ranges::find(RankList, VoteHeroId, &HeroVoteRankModel::HeroId);
    if (HasVoted() && row != RankList.end()) return *row;
    return {.HeroId = VoteHeroId, .VoteCount = VoteHeroScore};
}

// ---- the event ----

// Players vote by sharing, which Chinese builds don't allow.
bool ActivityHeroVote::CanShow() { return !PublishHelper::IsKEL_CN_Channel() && GameActivity::CanShow(); }
std::string ActivityHeroVote::GetTipStr() { return Lang::GetString("ranking09"); }  // "Vote for your hero: whoever..."

bool ActivityHeroVote::IsVoteStage() const { return TimeHelper::GetWorldTimestampInSec() <= ViewModel.StageChangeTime; }

void ActivityHeroVote::AdjustOpenCountdown(std::string& format, int64_t& seconds) {
    const bool isVoting = IsVoteStage();
    if (ViewModel.StageChangeTime == 0) return;  // not known yet
    // Puts the phase before the usual text, as in "Phase 1/2" while voting. In phase 2 the seconds
    // stay as the caller gave them.
    format = Lang::GetString(Lang::Phase, isVoting ? 1 : 2, 2) + " " + format;
    // At least 1: with 0, the header would say that the event is over.
    if (isVoting) seconds = std::max<int64_t>(ViewModel.StageChangeTime - TimeHelper::GetWorldTimestampInSec(), 1);
}

void ActivityHeroVote::GetViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        ViewModel.ParseFrom(reply);
        Changed.OnNext();
    };
    Request("hero.vote.panel").Loading().Send({this, onPanel});
}

// ---- voting ----

void ActivityHeroVote::HeroVote(int32_t heroId) {
    ShareHero(heroId, {this, [this, heroId] { SendVote(heroId); }});
}

void ActivityHeroVote::SendVote(int32_t heroId) {
    const auto onVoted = [this, heroId](const SFSObject&) {
        // Set before the new panel arrives, so that HasVoted is already true when the listeners
        // redraw.
        ViewModel.VoteHeroId = heroId;
        Changed.OnNext();
        GetViewData();  // updates the votes
    };
    Request("hero.vote.select")
        .PutUtfString("h_id", std::to_string(heroId))
        .Waiting()
        .Send(Rewarding("rwd", {this, onVoted}));
}

bool ActivityHeroVote::CheckSharing() {
    if (HeroSources::Switches().HeroShareSwitch && !PublishHelper::IsKEL_CN_Channel()) return true;
    ToastOf("hero_vote_no_share");
    return false;
}

void ActivityHeroVote::ShareHero(int32_t heroId, Callback<> onShared) {
    const auto facebook = PlatformShareHelper::Instance().GetSharePlatform(EnumSharePlatform::Facebook);
    // On this return onShared isn't called, so HeroVote sends no vote.
    if (!facebook || !CheckSharing()) return;
    // For hero 2097 of type 5 in English, the part after the address is "?lang=en&hid=2097&jt=5".
    const std::string link = Format("{0}?lang={1}&hid={2}&jt={3}", HeroSources::Switches().HeroShareUrl,
                                    LocalizationService::Instance().CurrentLanguageAbbr(), heroId,
                                    static_cast<int32_t>(HeroModeConfig(heroId).Type()));
    const auto record = [this, heroId, onShared] {
        Request("hero.share.log").PutUtfString("h_id", std::to_string(heroId)).Send();
        onShared();
    };
    facebook->ShareContentWithUrl("Brasswick", "Brasswick", link, "", {this, record});
}

}  // namespace HeroVote
