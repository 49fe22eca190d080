/*
 * Fills the models of main quests, achievements, the day's quests and its boxes from table rows
 * and server data, and works out the name and progress that a main quest shows. For main quests
 * and achievements ParseFromClient comes first, since ParseFromServer reads the row that it sets;
 * a daily quest looks its row up by the id in the data. Later pushes update the same daily quest
 * without lowering its count.
 */
#include "progression/quests/QuestModel.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/modes/RTSPlugProgress.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/data/SFSObject.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/jumps/QuestSubjects.h"

namespace {

// Data without the key leave the former list as it is, so a message that tells only progress
// doesn't empty the rewards.
void TakeQuestRewards(const SFSObject& data, std::string_view key, ItemPresenterInfoList& rewards) {
    if (data.ContainsKey(key)) rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray(key));
}

// The server tells the targets of these in seconds; they show minutes or hours. Only live tables have them.
int32_t UnitOfQuest(int32_t id) {
    // A target of 300 for quest 2298205 becomes 5 minutes, and one of 7200 for quest 2298206
    // becomes 2 hours.
    constexpr int32_t inMinutes = 2298205, firstInHours = 2298206, lastInHours = 2298213;
    if (id == inMinutes) return 60;
    return id >= firstInHours && id <= lastInHours ? 3600 : 1;
}

}  // namespace

int32_t QuestIdIn(const SFSObject& data, std::string_view key) {
    return TypeExtension::ToInt(data.EnsureGetUtfString(key));
}

// ---- main quests ----

void QuestModel::ParseFromServer(const SFSObject& task) {
    task.Read("state", State).Read("num", CurValue).Take("p1", Para1).Take("p2", Para2);
    TakeQuestRewards(task, "reward", Rewards);
    // A target below 1 leaves MaxValue as it was. The division drops the rest: 5400 seconds of a
    // quest in hours give 1.
    if (Para2 >= 1) MaxValue = Para2 / (Config ? UnitOfQuest(Config->Id) : 1);
}

std::string QuestModel::GetName() {
    if (!Config || Config->Name.empty()) return "";
    // Must run before the pattern is filled in, as it takes CurValue and MaxValue from the place
    // in Para1.
    if (Config->Type2 == EnumQuestType2::RTS_X_CHAPTER_X_WIN) UpdateCampaignProgress();
    const std::string pattern = Lang::GetString(Config->Name);
    if (Config->Name == "quest_toyRTS_name") return Format(pattern, Para1);
    // Empty means that the kind has no form of its own, or that its place couldn't be split; the
    // general form below then serves.
    if (const std::string kindName = NameOfKind(pattern); !kindName.empty()) return kindName;
    return Para1.empty() ? Format(pattern, MaxValue) : Format(pattern, MaxValue, Para1);
}

std::string QuestModel::NameOfKind(const std::string& pattern) const {
    using enum EnumQuestType2;

    switch (Config->Type2) {
        case BUILD:
        case STUDY:
        case BUILD2: return Format(pattern, MaxValue);
        case ANY_HERO_RANK_TO:
        case ANY_HERO_STAR_TO: return Format(pattern, Para1);
        case SOME_HERO_RANK_UP:
        case SOME_HERO_LEVEL_UP:
        case SOME_HERO_STAR_UP:
        case COMPOSITE_SOME_HERO:
        case SOME_HERO_RTS_X: return Format(pattern, QuestSubjects::Hero(Para1), Para2);
        case SOME_HERO_RANK_TO:
        case SOME_HERO_LEVEL_TO:
        case SOME_HERO_STAR_TO:
            // A Para1 of "10015" gives hero 1001 and goal 5. The min keeps substr from throwing
            // when Para1 is shorter than a hero's id; the goal is then empty.
            return Format(pattern, QuestSubjects::Hero(Para1.substr(0, HeroIdDigits)),
                          Para1.substr(std::min(HeroIdDigits, Para1.size())));
        case ACTIVE_SOME_PLANE:
        case SOME_PLANE_LEVEL_UP: return Format(pattern, QuestSubjects::Plane(Para1), Para2);
        case ACTIVE_SOME_ROBOT:
        case SOME_ROBOT_UP: return Format(pattern, QuestSubjects::Robot(Para1), Para2);
        case RTS_X_CHAPTER_X_WIN: return NameOfPlace(pattern);
        default: return "";
    }
}

std::string QuestModel::NameOfPlace(const std::string& pattern) const {
    const std::vector<std::string_view> parts = Split(Para1, '-');
    return parts.size() < 2 ? "" : Format(pattern, parts[0], parts[1]);
}

// "3-5": the fifth place of the third chapter.
void QuestModel::UpdateCampaignProgress() {
    const std::vector<std::string_view> parts = Split(Para1, '-');
    if (parts.size() < 2) return;
    const int32_t chapter = TypeExtension::ToInt(parts[0]), reached = RTSPlugProgress::CurrentChapter();
    MaxValue = TypeExtension::ToInt(parts[1]);
    // For the goal 3-5, chapter 2 gives 0, chapter 4 gives 5, and position 4 of chapter 3 gives 3.
    // A server's count of 99 is cut to 5, which the next call still takes for done.
    if (reached < chapter)
        CurValue = 0;
    else if (reached > chapter || CurValue >= MaxValue)  // the server's count may say already that it is done
        CurValue = MaxValue;
    else
        CurValue = RTSPlugProgress::CurrentPosition() - 1;
}

// ---- achievements ----

void AchievementModel::ParseFromClient(const AchievementConfigLine& line) {
    Config = &line;
    CurrentItemId = line.Id;
}

void AchievementModel::ParseFromServer(const SFSObject& step) {
    step.Take("num", CurrentNum).Read("state", State).Take("start", StartTime).Take("end", EndTime);
    TakeQuestRewards(step, "reward", Rewards);
    // The count alone can finish a step, whatever state came with it: with a Para1 of 10, a count
    // of 12 makes it claimable. A claimed step stays claimed, since only the normal state is
    // raised.
    if (State == AchievementState::ACHIEVEMENT_NORMAL && CurrentNum >= Config->Para1)
        State = AchievementState::ACHIEVEMENT_COMPELETE;
}

bool AchievementModel::IsVisible() const {
    // Hides only those that begin later and have no end ahead, such as one without end (-1). One that has ended stays
    // visible, so that he can claim its reward: GetVisibleAchievements leaves it out if there is none.
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    if (now < StartTime && EndTime < now) return false;
    return BaseLevel() >= Config->Show;
}

// ---- the day's quests ----

void DailyQuestModel::InitFromServer(const SFSObject& task) {
    if (!task) return;
    Id = QuestIdIn(task, "task_id");
    Config = New_Daily_QuestConfig::GetDataById(Id);
    const bool isPermanent = Config && Config->Perm_Num >= 1;
    // Divided before the cast, because a time in milliseconds would overflow 32 bits.
    RefreshTime = isPermanent ? 0 : static_cast<int32_t>(task.EnsureGetLong("give_up_time") / 1000);
    task.Read("cur_num", CurrentNum).Read("target_num", TargetNum).Read("times", Times).Read("point", Point);
    // Once true it stays true for this model, even if later data raise the target.
    HasComplete |= CurrentNum >= TargetNum;
}

void DailyQuestModel::ParseFromPush(const SFSObject& step) {
    step.Take("tn", TargetNum);
    // A push that comes late with a lower count can't set the progress back: 7 stays 7 when 5
    // arrives.
    CurrentNum = std::max(CurrentNum, step.EnsureGetInt("cn"));
    HasComplete |= CurrentNum >= TargetNum;
}

bool DailyQuestModel::IsLocked() const { return BaseLevel() < Config->Accept1; }

void DailyQuestBoxModel::ParseFromServer(const SFSObject& box, int32_t index) {
    box.Read("need_point", RewardPoint).Read("big_reward", RewardType);
    RewardId = QuestIdIn(box);
    // The place in the list is counted from 0, RewardIndex from 1. State isn't read here, so it
    // keeps its value.
    RewardIndex = index + 1;
    TakeQuestRewards(box, "info", Rewards);
    std::ranges::reverse(Rewards);  // the server's last one is shown first
}
