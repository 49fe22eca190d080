/*
 * Turns the server's replies and pushes for the National War into the models that its page draws.
 * Each model reads its own part, and the state of the war follows from which key is there, not
 * from a field of its own.
 */
#include "activities/battles/nationalwar/NationalWarModels.h"

#include "activities/common/ranks/RTSActivityBossRankData.h"
#include "engine/time/DateTime.h"

namespace NationalWar {

void BattleBuff::ParseFrom(const SFSObject& data) {
    data.Take("s_id", ServerId).Take("b_i", ServerName).Take("num", Num).Take("value", Value);
}

void NationalWarModel::ParseFrom(const SFSObject& data) {
    // The first key found decides the state: ready, then battle_info, b_m and strong_info. With
    // none of them everything stays as it was. With b_m no server is read, so the one from before
    // remains.
    const auto readServer = [this](const SFSObject& state) { state.Read("s_id", ServerId).Read("b_i", ServerName); };
    if (const SFSObject ready = data.GetSFSObject("ready")) {
        Status = Ready;
        readServer(ready);
        NextStartTime = ready.EnsureGetLong("t") / DateTime::Second;
    } else if (const SFSObject battle = data.GetSFSObject("battle_info")) {
        Status = Start;
        readServer(battle);
        battle.Read("cur", HasPlayerNum).Read("total", MaxPlayerNum);
    } else if (data.ContainsKey("b_m")) {
        Status = Battle;
        data.Read("b_m", BattleBuffs);
    } else if (const SFSObject winner = data.GetSFSObject("strong_info")) {
        Status = End;
        readServer(winner);
    }
}

// ---- points ----

void NationalWarScoreModel::ScoreModel::ParseFrom(const SFSObject& data) {
    data.Take("type", Type).Take("score", Score).Take("desc", Desc);
}

void NationalWarScoreModel::ParseFrom(const SFSObject& data) {
    // An empty reply changes nothing.
    if (data) data.Take("score", CurScore).Read("ra", Rewards).Read("t_i", ScoreModels);
}

// ---- rankings ----

void NationalWarRankModel::ParsePlayers(const SFSObject& data) {
    // Cleared first, because AddRankedPlayers adds to the list and the rows of the last reply
    // would stay.
    FinalPlayerRewards.Clear();
    const Ref<PlayerRankRewardModel> row = AddRankedPlayers(data, FinalPlayerRewards);
    // A player outside the ranking gets no row back, so his own entry is made anew with a score of
    // 0 and keeps no rank or rewards from the last reply.
    SelfModel = PlayerRankRewardModel::OfSelf(row ? row->Holder()->Score : 0);
    if (!row) return;
    SelfModel->Rank = row->Rank;
    SelfModel->Rewards = row->Rewards;
}

void NationalWarRankModel::ParseCountries(const SFSObject& data) {
    FinalPlayerRewards.Clear();
    AddRankedPlayers(data, FinalPlayerRewards);
    SelfModel->ParseFrom(data.GetSFSObject("mine"));  // may be left out: then his own row stays
}

void NationalWarScheduleModel::CellModel::ParseFrom(const SFSObject& data) {
    data.Read("round", Round).Read("s_id", ServerId).Read("b_i", ServerName).Read("r", Result);
    data.TakeSeconds("p_r", StartTime);
}

}  // namespace NationalWar
