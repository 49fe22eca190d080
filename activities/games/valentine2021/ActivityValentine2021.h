#pragma once
// "Chocolate Factory". Two players form a team; in a short game they fill orders with coffee, milk and gifts.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

struct SeatedPlayer;

namespace Valentine2021 {

enum class EnumValentineMaterialType { None = 0, Coffee = 1, Milk = 2, Gift = 3 };

struct Valentie2021Model {
    using Materials = std::map<EnumValentineMaterialType, int32_t>;
    static Materials ParseMaterials(const std::string& materials);   // "1;2|2;0|3;1": two coffee, a gift
    static std::string EditorMaterials(const Materials& materials);  // writes them like that

    struct PlayerModel {
        void ParseFrom(const SFSObject& data);
        bool Leader = false;
        std::string Uuid, Name;
        int32_t PicVer = 0;
    };
    struct Valetine2021TeamModel {
        void ParseFrom(const SFSArray& players);
        bool IsEmpty() const { return Left.Uuid.empty() && Right.Uuid.empty(); }
        bool IsFull() const { return !Left.Uuid.empty() && !Right.Uuid.empty(); }
        std::vector<SeatedPlayer> Seats() const;

        PlayerModel Left, Right;  // the leader, and his partner; without a uid: free
    };
    struct Valentine2021TaskModel {  // an order
        void ParseFrom(const SFSObject& data);
        bool IsOver() const;   // filled, or too late
        bool IsValid() const;  // it can be filled now
        int64_t MaxTime() const { return EndTimeStamp - StartTimeStamp; }

        int32_t Id = 0, Score = 0;
        int64_t StartTimeStamp = 0, EndTimeStamp = 0;  // world seconds
        Materials Cost;
        int32_t ProductType = 0, ProductNum = 0;  // only shown: the chocolate, 1 to 3, and how many pieces
        bool Complete = false;
    };
    struct Valentine2021TitleModel {  // the results of the running game so far
        void ParseFrom(const SFSObject& data);
        int64_t EndTime = 0;  // world seconds
        int32_t Score = 0;
        Materials Used;
    };

    void ParseFrom(const SFSObject& data);

    bool IsStarting = false;  // a game is running
    Valetine2021TeamModel TeamModel;
    int32_t CurTimes = 0, MaxTimes = 0;  // games left in this event, and their limit
    int32_t TotalScore = 0;              // of all games; points are only shown, while the tasks count orders and games
    Materials TotalMaterials;            // used in all games
    std::vector<Valentine2021TaskModel> TaskModels;
    Valentine2021TitleModel TitleModel;
};

struct Valentine2021QuestModel : StatusTaskModel {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override;  // to the factory's tab
};

enum PageTab : int32_t { FactoryTab, QuestsTab };

class ActivityValentine2021 : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;
    using Team = Valentie2021Model::Valetine2021TeamModel;

    Valentie2021Model ModelInfo;
    RefList<Valentine2021QuestModel> ModelQuests;
    Subject<> MainViewChanged, TeamChanged;
    Subject<int32_t> TaskCompleted;  // an order's id
    Subject<int32_t> TabAsked;       // a PageTab
    bool IsTeamListAsked = false;    // set by a message in the chat: the next page opens the list of teams

    bool IsTeamLeader() const;  // also true without a team, as he can found one

    void SendValentineCommand();  // asks for the factory's data
    void SendTeamInfoCommand(const Callback<std::vector<Team>>& callback);
    void SendJoinTeamCommand(const std::string& leader, const Callback<>& callback);  // empty: he founds a team
    void SendDropOutTeamCommand(const Callback<>& callback);                          // its leader disbands the team
    void SendStartGameCommand(const Callback<>& callback);
    // The callback learns whether an order needed just these.
    void SendSubmitMaterials(const Valentie2021Model::Materials& materials, const Callback<bool>& callback);
    void SendGetTaskInfo();                                        // requests the quests, not the orders
    void SendTaskGetReward(const Valentine2021QuestModel& quest);  // claims it

    std::string GetTipStr() override;

private:
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& data);
    void OnTeamChange(const SFSObject& push);
    void OnOrderFilled(const SFSObject& push);
    void OnQuests(const SFSObject& reply);
};

}  // namespace Valentine2021
