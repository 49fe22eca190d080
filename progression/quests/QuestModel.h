#pragma once
// Quests and the player's progress: each model joins a row of a table with the server's data.

#include "config/general/QuestTables.h"
#include "ui/items/ItemPresenterInfo.h"

class QuestSystem;
class SFSObject;

enum class QuestState { ACCEPT = 0, COMPLETE = 1, REWARD = 2 };  // in progress, claimable, claimed

// A quest's Category. Those whose rewards wait are a group, too.
enum class QuestType {
    AT_Reward = 0,
    AR_Building,
    AT_Military,
    AT_Research,
    AT_Hero,
    AT_Battle,
    AT_Other,
    AT_RTS,
    AT_Monster,
    AT_TD
};

// A main quest, which may also be a task of a chapter.
class QuestModel : public Counted {
public:
    Ptr<const QuestConfigLine> Config;  // none for an id that the table lacks
    QuestState State{};
    int32_t CurValue = 0, MaxValue = 0;
    ItemPresenterInfoList Rewards;
    static constexpr size_t HeroIdDigits = 4;  // a hero's id begins Para1; the level or grade to reach may follow it

    std::string Para1;  // a hero, a plane, a robot, or a place in the campaign
    int32_t Para2 = 0;
    ReactiveProperty<bool> IsClaiming;

    void ParseFromClient(const QuestConfigLine& line) { Config = &line; }
    void ParseFromServer(const SFSObject& task);
    // If the goal is a place in the campaign, this also updates the progress. So ask for the name first.
    std::string GetName();
    int32_t ShownValue() const { return std::min(CurValue, MaxValue); }
    bool IsTaken() const { return State == QuestState::REWARD; }
    bool CanClaim() const { return State == QuestState::COMPLETE || (!IsTaken() && CurValue >= MaxValue); }

private:
    void UpdateCampaignProgress();
    std::string NameOfKind(const std::string& pattern) const;
    std::string NameOfPlace(const std::string& pattern) const;
};

enum class AchievementState { ACHIEVEMENT_NORMAL = 0, ACHIEVEMENT_COMPELETE = 1, ACHIEVEMENT_REWARD_GET = 2 };

// One step of a series.
class AchievementModel : public Counted {
public:
    Ptr<const AchievementConfigLine> Config;
    int32_t CurrentItemId = 0, CurrentNum = 0;  // the step's id, and how far he is
    AchievementState State{};
    ItemPresenterInfoList Rewards;
    int64_t StartTime = 0, EndTime = 0;  // world milliseconds; an end of 0 or less never comes
    ReactiveProperty<bool> IsClaiming;

    void ParseFromClient(const AchievementConfigLine& line);
    void ParseFromServer(const SFSObject& step);
    bool IsVisible() const;
    bool CanClaim() const { return State == AchievementState::ACHIEVEMENT_COMPELETE; }
    bool IsTaken() const { return State == AchievementState::ACHIEVEMENT_REWARD_GET; }
};

class DailyQuestModel : public Counted {
public:
    int32_t Id = 0;
    Ptr<const New_Daily_QuestConfigLine> Config;
    int32_t RefreshTime = 0;                           // world seconds until which its place counts down; 0: it doesn't
    int32_t CurrentNum = 0, TargetNum = 0, Times = 0;  // of all its repetitions, and how many there are
    bool HasComplete = false;
    int32_t Point = 0;  // for all its repetitions

    void InitFromServer(const SFSObject& task);
    void ParseFromPush(const SFSObject& step);
    bool IsLocked() const;  // by the level of the main building
};

enum class BoxQuestState { BOX_QUEST_UN_COMPLETE = 0, BOX_QUEST_COMPLETE = 1, BOX_QUEST_GET_REWARD = 2 };

// A box that opens when the player has enough points of the day.
class DailyQuestBoxModel : public Counted {
public:
    int32_t RewardIndex = 0;                                // its place in the server's list, from 1
    int32_t RewardId = 0, RewardPoint = 0, RewardType = 0;  // the box's id and points; nobody reads the last
    BoxQuestState State{};
    ItemPresenterInfoList Rewards;

    void ParseFromServer(const SFSObject& box, int32_t index);
};

int32_t QuestIdIn(const SFSObject& data, std::string_view key = "id");  // quests' ids are sent as texts
