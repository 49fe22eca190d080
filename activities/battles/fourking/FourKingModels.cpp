/*
 * Reads the server's replies into the event's models and turns camp numbers into letters, captions
 * and sprite names for the views. Parsing goes from the outside in: an object reads its own fields
 * and hands nested ones to the models inside it. Views then read plain fields, or a buff's
 * getters, which rely on RowAt to cope with levels beyond the rows.
 */
#include "activities/battles/fourking/FourKingModels.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/PresentationTables.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace FourKings {

// ---- the matrix ----

void FourKingCampModel::ParseFrom(const SFSObject& data) {
    data.Read("id", Idx).Read("sid", ServerId).Read("pointId", Location).Read("kingdom", CampId);
    data.Read("arround_idx", AroundIdx);
}

std::string FourKingCampModel::GetName(EnumFourKingCamp camp) {
    if (camp == EnumFourKingCamp::None) return Lang::GetString("stronghold_state_not_occupied");
    // Camp 3 becomes 'A' + 3 - 1, which is C. The number comes from the server and may lie outside
    // the enum; then the text is empty.
    const bool isCamp = camp >= EnumFourKingCamp::Camp_1 && camp <= EnumFourKingCamp::Camp_12;
    return isCamp ? std::string(1, static_cast<char>('A' + static_cast<int32_t>(camp) - 1)) : "";
}

std::string FourKingCampModel::GetCampName(int32_t campId) {
    // "Camp {0}"
    return campId == 0 ? "" : Lang::GetString("Qunxiongzhengba_46", GetName(EnumFourKingCamp{campId}));
}

std::string FourKingCampModel::GetCampSprName(int32_t campId) { return Format("FourKingCamp_{0}", campId); }
std::string FourKingCampModel::GetCampIconSprName(int32_t campId) { return Format("FourKingCampIcon_{0}", campId); }

// ---- effects ----

void FourKingBuffModel::Row::ParseFrom(const SFSObject& data) {
    data.Read("level", Level).Read("ev", EffectValue).Read("need_point", NeedScore);
}

void FourKingBuffModel::ParseFrom(const SFSObject& data) {
    data.Read("e_id", EffectId).Read("c_level", Level).Read("name", Name).Read("desc", Desc).Read("buff", Rows);
}

Ptr<FourKingBuffModel::Row> FourKingBuffModel::RowAt(int32_t index) const {
    // Must come first: with no rows, size() - 1 would wrap round to the largest size_t and the
    // clamp would let a bad index through.
    if (Rows.empty()) return nullptr;
    // With two rows, index 5 becomes 1. A negative index turns into a huge unsigned number and so
    // ends at the last row, too.
    return Rows[std::clamp<size_t>(index, 0, Rows.size() - 1)].Raw();
}

Ptr<const Game_EffectConfigLine> FourKingBuffModel::ConfigLine() const {
    return Game_EffectConfig::GetDataById(static_cast<int32_t>(EffectId));
}

// ---- the event ----

void FourKingActivityInfo::ParseFrom(const SFSObject& data) {
    DefaultSkinActivityInfo::ParseFrom(data);
    data.Take("score", FourKingScore).Take("score_config", ScoreConfig);
    ParseHospital(data);
}

void FourKingActivityInfo::ParseHospital(const SFSObject& data) {
    // A new reply replaces the prices, so levels that it leaves out are gone. Entries that lack
    // either key are skipped.
    VirtualHospitalScoreDic.Clear();
    for (const SFSObject& price : data.GetSFSArray("hospital").Objects())
        if (price.ContainsKey("level") && price.ContainsKey("need_point"))
            VirtualHospitalScoreDic.Set(std::to_string(price.EnsureGetInt("level")), price.EnsureGetInt("need_point"));
}

void FourKingRankRewardModel::ParseFrom(const SFSObject& data) {
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
    data.Take("rank", Rank);
    if (const SFSObject camp = data.GetSFSObject("cainfo")) {
        CampInfo = Make<FourKingCampInfo>();
        CampInfo->ParseFrom(camp);
    }
}

void FourKingCmapRankData::ParseFrom(const SFSObject& data, EnumFourKingCamp ownCamp) {
    FinalPlayerRewards.clear();
    // A fresh model, so that rewards from an earlier reply don't stay when the own camp has no row
    // in this one.
    SelfModel = Make<FourKingRankRewardModel>();
    for (const SFSObject& row : data.GetSFSArray("campRankReward").Objects()) {
        const auto& rank = FinalPlayerRewards.emplace_back(Make<FourKingRankRewardModel>());
        rank->ParseFrom(row);
        if (rank->CampInfo && rank->CampInfo->Id == static_cast<int32_t>(ownCamp)) SelfModel->Rewards = rank->Rewards;
    }
    // Rank and score come from fields of the reply itself, so they don't depend on finding the own
    // camp among the rows.
    SelfModel->Rank = data.EnsureGetInt("cr");
    SelfModel->CampInfo = Make<FourKingCampInfo>();
    SelfModel->CampInfo->Id = static_cast<int32_t>(ownCamp);
    SelfModel->CampInfo->Score = data.EnsureGetLong("cp");
}

}  // namespace FourKings
