#pragma once
// "New Year's Greetings": snowballs and cards for the cities of others. Some of them are free each day; tasks and two
// rankings count them all.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

namespace NewYearInteract {

enum class EnumNewYearInteractItemType { SnowBall = 0, Card = 1 };
enum class EnumNewYearInteractType { Give = 0, Receive = 1 };

struct SendNewYearInteractGiftParams {
    std::string Uuid, UserName;  // whose city it is
    EnumNewYearInteractItemType InteractType{};
    std::string TitleStr, ContentStr;  // of a card
    bool IsBuy = false;                // decided when he is asked
};

struct NewYearInteractTaskModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override;

    std::string AdapterTips() const override;
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return Rewards; }

    static constexpr int32_t toReceive = 1;  // the type of tasks for gifts that others send him
    std::string TaskId;
    int32_t TaskType = 0, Progress = 0, Target = 0;
    EnumActivityRewardItemStatusType Status{};  // the server's; AdapterStatusType is what counts
    ItemPresenterInfoList Rewards;
};

struct NewYearInteractHistoryModel {
    void ParseFrom(const SFSObject& data);

    EnumNewYearInteractType InteractType{};
    EnumNewYearInteractItemType ItemType{};
    std::string TimeStr, UserName, Title, Content;
};

struct NewYearInteractModel {
    void ParseFrom(const SFSObject& data);
    void ParseInteractHistoryList(const SFSObject& data);
    void SortTasks();

    int32_t MaxFreeTimes = 0, LeftFreeTimes = 0, Price = 0;
    int32_t LimitHQLv = 0;                             // the Command Centre's level that both cities need
    int32_t TitleMaxLength = 0, ContentMaxLength = 0;  // 0: no limit
    RefList<NewYearInteractTaskModel> Tasks;
    std::vector<NewYearInteractHistoryModel> ReceiveHistorys, GiveHistorys;
};

class NewYearInteractActivity : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    NewYearInteractModel Model;
    Subject<> DataChanged;

    void GetViewData();  // requests Model
    void RequestRanks(Callback<SFSObject> onRanks);
    void GetTaskRwd(const NewYearInteractTaskModel& task);  // claims it
    void ShowHistory();
    void SendGift(SendNewYearInteractGiftParams gift, const Callback<>& onSent);  // once he has confirmed it

    std::string GetTipStr() override;
    void RefreshPage() override { GetViewData(); }

private:
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override {
        element.Take("day_remain", Model.LeftFreeTimes);
    }
    void OnAddPushCommandHandler() override;
    void OnNewDay() override;
    void SendGiftCmd(const SendNewYearInteractGiftParams& gift, const Callback<>& onSent);
    void OnGiftSent(bool wasBought);
    void RefreshRedPoint();
};

}  // namespace NewYearInteract
