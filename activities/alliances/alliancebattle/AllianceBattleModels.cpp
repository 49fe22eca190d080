/*
 * Turns the server's data into the models that the views read. AllianceBattleInfoModel::ParseFrom
 * fills the whole tree, with the slots, members and matches each parsed by their own ParseFrom,
 * and expects a freshly made object. The lookups below it work out their answers from the parsed
 * lists on each call, so nothing derived has to be kept up to date.
 */
#include "activities/alliances/alliancebattle/AllianceBattleModels.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"

namespace AllianceBattles {

void AllianceBattlePeriodModel::ParseFrom(const SFSObject& data) {
    data.Take("r_id", RId).Take("sta", Sta);
    // The page counts St as inside the slot and Et as already over.
    data.TakeSeconds("st", St).TakeSeconds("et", Et);
}

std::string AllianceBattlePeriodModel::Times() const {
    // "{0} to {1}"
    return Lang::GetString("guildbattle_60", TimeHelper::GetGameSampleTimeString(static_cast<double>(St)),
                           TimeHelper::GetGameSampleTimeString(static_cast<double>(Et)));
}

void AllianceBattleMemberInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("name", Name).Take("pic", Pic).Take("picVer", PicVer).Take("p", P).TakeFlag("s", S);
}

void AllianceBattleSeasonMatchModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("sid", Sid).Take("r", R).Take("an", An).Take("icon", Icon).Take("o", Over);
}

void AllianceBattleInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("ap", Ap).Take("r", R).Take("m_n", MostMembers).Take("m_s", MatchState);
    data.Take("sid", Sid).Take("planetId", PlanetId).Take("t", T);
    WinnerRewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("w_r"));
    OtherRewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("f_r"));
    // Without "s_u" the slot id and the members stay empty, so Period(RId) finds no slot and
    // IsSignedUp is false for everyone.
    if (const SFSObject signedUp = data.GetSFSObject("s_u")) signedUp.Take("r_id", RId).Take("ps", Ps);

    for (const SFSObject& stage : data.GetSFSArray("season_ra").Objects())
        SeasonReward.emplace_back(stage.EnsureGetInt("wt"),
                                  RewardItemFactory::Parse2RewardList(stage.GetSFSArray("ra")));
    const auto take = [&](const char* key, Matches& matches) {
        RefList<AllianceBattleSeasonMatchModel> sent;
        data.Take(key, sent);
        // If an id is sent twice, the first match with it stays.
        for (const auto& match : sent)
            if (!matches.Has(match->Id)) matches.Set(match->Id, match);
    };
    take("s_a", SeasonMatchsSignin);
    take("s_i", SeasonMatchsConfig);
}

bool AllianceBattleInfoModel::IsSignedUp(const std::string& uid) const {
    return std::ranges::any_of(Ps, [&](const auto& member) { return member->Uid == uid; });
}

Ptr<AllianceBattlePeriodModel> AllianceBattleInfoModel::Period(const std::string& id) const {
    for (const Ref<AllianceBattlePeriodModel>& period : T)
        if (!id.empty() && period->RId == id) return period;
    return nullptr;
}

int32_t AllianceBattleInfoModel::Wins() const {
    // Only a Victory counts: a win, a tie, a defeat and another win give 2.
    return static_cast<int32_t>(std::ranges::count_if(SeasonMatchsSignin.Values(), [](const auto& match) {
        return match->R == AllianceBattleSeasonMatchModel::Victory;
    }));
}

}  // namespace AllianceBattles
