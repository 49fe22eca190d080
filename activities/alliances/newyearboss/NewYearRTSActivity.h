#pragma once
// "New Year's Giants": an alliance opens them with keys and fights them together; each member has a limited number of
// attacks. An attack is a real-time battle, which asks here for its opponent.

#include "activities/framework/GameActivity.h"

enum class EnumRTSClimbAttack_Type;

namespace NewYearRts {

struct NewYearRTSCellModel : ISFSModel {
    std::string Uuid, Id;  // the giant's own id, and that of its kind
    int32_t Level = 0;     // nothing shows it
    int32_t Score = 0;     // what the alliance has earned by hurting it
    float Hp = 0;          // how much of it is beaten, from 0 to 1
    int32_t At = 0;        // attacks that the player has left
    bool Open = false;
    int64_t et = 0;                        // when it ends, in milliseconds
    int32_t KeyItemId = 0;                 // opens it; 0: nothing does
    int32_t ActivityType = 0;              // the event that sells it
    ItemPresenterInfoList Ara, Pra, Psra;  // its rewards; the second are shown after a fight, the third nowhere
    // Items dropped in a fight: at most MaxItemNum, each from one of these buildings with a chance of Prob percent.
    int32_t MaxItemNum = 0, Prob = 0, ItemId = 0;
    std::string Building_id;  // 1201;1202

    Subject<> RefreshInfo;

    void ParseFrom(const SFSObject& data) override;
    int32_t KeyCount() const;
    bool HasTimeLeft() const;                                            // the list may be older than its end
    bool HasSomethingToDo() const;                                       // the player can attack or open it
    std::string TextKey() const { return "new_year_rts_customs" + Id; }  // also of its picture
};

class NewYearRTSActivityInfo : public ActivityInfo {
public:
    static Ptr<NewYearRTSActivityInfo> Find();           // none without the event
    static Ptr<NewYearRTSCellModel> FindAttackedCell();  // none without the event

    std::string AttackUuid, AttackId;  // the giant that he scouted or attacked last
    int32_t AttackFlyBoxNum = 0;       // items dropped in this attack
    int32_t DescPara1 = 0;             // attacks that each member has on a giant
    // Something has happened since the list came, such as an ally's fight: the server decides about the red dot.
    bool HasNews = false;
    RefList<NewYearRTSCellModel> ListDatas;
    Subject<> RefreshInfo;

    void ParseFromView(const SFSObject& data);
    Ptr<NewYearRTSCellModel> GetModelById(const std::string& id) const;
};

class NewYearRTSActivity : public GameActivity<NewYearRTSActivityInfo> {
public:
    using GameActivity::GameActivity;

    void SendNewYearRTSInfoCommand();
    void SendNewYearRtsOpenCommand(const std::string& id);  // opens a giant with its key
    void SendNewYearRTSRankCommand(Callback<SFSObject> onDone);
    void SendNewYearRTSScoutCommand(const std::string& id, EnumRTSClimbAttack_Type type);  // scouts or attacks

    std::string GetTipStr() override;
    void RefreshPage() override { SendNewYearRTSInfoCommand(); }
    // The list stays, as he may be fighting one of them.
    void OnRenewInfoData(const SFSObject&, const SFSObject&) override { Info.HasNews = true; }
    void OnAddPushCommandHandler() override;
    void OnAllSystemInitEnd() override;
};

}  // namespace NewYearRts
