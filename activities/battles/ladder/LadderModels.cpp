/*
 * Fills the ladder's models from server data and derives from them what the pages show: whether
 * the rivals are out of date, how full the bars are, and the names and pictures of grades.
 * LadderCompetitionInfoModel is filled by two methods, a short one for the grade and score and a
 * longer one that also brings the rivals and prices. Neither resets the model first.
 */
#include "activities/battles/ladder/LadderModels.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"

void LadderBuffInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("gold", Gold).Take("id", Id).Take("during", During).Take("enum", Enum);
    // An id without a row leaves Config as it was.
    if (const auto row = Ladder_BuffConfig::GetDataById(NumberOrZero(data.EnsureGetUtfString("eid")))) Config = *row;
    data.TakeSeconds("start", Start).TakeSeconds("end", End);
}

namespace Ladder {

void LadderCityInfo::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("server", Server).Take("score", Score).Take("pos", Pos).Take("name", Name);
    data.Take("pic_ver", PicVer).Take("lv", Lv).Take("pic", Pic).Take("abbr", Abbr);
    Destroyed = data.EnsureGetInt("kill") == 1;
}

void LadderCompetitionInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("max_s", MaxScore).Take("grade", LadderRank).Take("has_troop", HasTroop);
    // The score comes last because its subscribers read MaxScore and LadderRank, which must be the
    // new ones by then.
    data.Take("grade_score", GradeScores).Take("cur_s", CurScore);
}

void LadderCompetitionInfoModel::UpdateCitiesFromServer(const SFSObject& data) {
    data.TakeSeconds("nt", LadderCityRefreshTime);
    data.Take("self_rank", SelfRank).Take("max_s", MaxScore).Take("grade", LadderRank).Take("streak", Streak);
    data.Take("life_gold", LifeGold).Take("refresh_gold", RefreshGold).Take("pick_gold", NineRewardGold);
    data.Take("pick_times", NineRewardTimes).Take("life_buy_today", LifeHasBuy).Take("life_buy_limit", LifeMaxBuy);
    data.Take("remain_gold", Me().Gold).Take("rivals", ListCityInfos);
    data.Take("cur_s", CurScore).Take("life", LeftChallengeCount);
    // Not from the data: the day's end is worked out when the answer is read, and
    // IsCitiesInfoExpired compares it with the clock.
    DayEnd = TimeHelper::GetTomorrowTimeInSec();
}

bool LadderCompetitionInfoModel::IsCitiesInfoExpired() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // The two limits differ by a second: a refresh time of 1000 expires at 1001, a DayEnd of 1000
    // at 1000. A model without rivals counts as expired, whatever its times.
    return LadderCityRefreshTime < now || DayEnd <= now || std::ssize(ListCityInfos) < CityCount;
}

double LadderCompetitionInfoModel::Progress() const {
    // Covers both the endless grade (-1) and a model not yet filled (0), which would divide by
    // zero. Both give a full bar.
    if (MaxScore <= 0) return 1;
    return std::clamp(static_cast<double>(CurScore.Value()) / static_cast<double>(MaxScore), 0.0, 1.0);
}

std::string LadderCompetitionInfoModel::MaxScoreText() const {
    return MaxScore == -1 ? "/max" : "/" + std::to_string(MaxScore);
}

// All grades are equally long on the bar, however many points they need.
double LadderCompetitionInfoModel::ProgressOfAllGrades() const {
    const int64_t count = std::ssize(GradeScores);
    if (LadderRank < 1 || LadderRank > count || count < 2) return 1;
    const bool isFirst = LadderRank == 1;
    // Say the grades end at 99, 299 and -1. Score 50 in grade 1 has base 0 and length 100, so part
    // is 0.5 and the result 0.5 / 2 = 0.25. Score 199 in grade 2 has base 99 and length 200: (1 +
    // 0.5) / 2 = 0.75. Grade 3 has top -1 below base 299 and fills the bar.
    const int64_t base = isFirst ? 0 : GradeScores[LadderRank - 2]->Max, top = GradeScores[LadderRank - 1]->Max;
    if (top < base) return 1;  // the last one has no end
    // The first grade counts from 0, and is a point longer.
    const int64_t length = std::max<int64_t>(isFirst ? top + 1 : top - base, 1);
    const double part = static_cast<double>(CurScore.Value() - base) / static_cast<double>(length);
    // Divided by count - 1, since the last grade takes no room on the bar. If that grade does have
    // an end, the sum can pass 1, hence the min.
    return std::min((LadderRank - 1 + std::clamp(part, 0.0, 1.0)) / static_cast<double>(count - 1), 1.0);
}

std::string LadderCompetitionInfoModel::GradeName(int32_t grade) {
    return Lang::GetString(Format("ladder_rank_name{0}", grade));
}
std::string LadderCompetitionInfoModel::GradePicture(int32_t grade) { return Format("ladder_rank_spr{0}", grade); }

void LadderGradeRewardRankModel::ParseFrom(const SFSObject& data) {
    data.Take("min", Min).Take("max", Max);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra"));
}

void LadderGradeRewardModel::ParseFrom(const SFSObject& data) {
    data.Take("grade", Grade).Take("status", Status).Take("rank", Ranks);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("reward"));
}

}  // namespace Ladder
