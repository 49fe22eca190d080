#pragma once
// "Lucky Hammers": he aims at one of the prizes and strikes. A hammer costs items, and a strike brings points besides.

#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"

namespace LuckyBeaten {

struct LuckyBeatenHammerModel : ISFSModel {
    std::string HammerId;
    ItemPrice Cost;
    int32_t GetScore = 0;

    void ParseFrom(const SFSObject& data) override;
};

struct LuckyBeatenRwdModel : ISFSModel {
    int32_t BeatenRwdIndex = 0;
    Ref<ItemPresenterInfo> BeatenRwdData;

    void ParseFrom(const SFSObject& data) override;
};

struct LuckyRewardMessage {
    enum class MesseageType { Normal = 0, Big = 1 } Type;
    std::string HammerId;
};

class ActivityLuckBeatenMain : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    RefList<LuckyBeatenHammerModel> HammerList;
    RefList<LuckyBeatenRwdModel> BeatenPoolList;
    int32_t CurSelectBeatenRwdIndex = 0;                     // what the next strike aims at
    Subject<LuckyRewardMessage> Struck;                      // is called before the aim moves on
    std::string FormatScores(const std::string& key) const;  // a text about what each hammer brings

    void GetLuckyBeatenPanelData(Callback<> onDone);  // requests the hammers and prizes
    // The prize is booked at once, and shown when the hammer has struck.
    void SendLuckyBeatenExecuteCommand(const LuckyBeatenHammerModel& hammer, Callback<> onDone);
    void GetLuckyBeatenScorePanelData(Callback<SFSObject> onDone);  // requests the stages of his points

    std::string GetTipStr() override;

private:
    void TakeStrike(const SFSObject& data, const std::string& hammerId);
    void RefreshRedPoint();
};

}  // namespace LuckyBeaten
