#pragma once
// "Monster Camp": he fires bullets at a camp of monsters; some attacks are free. When the camp has fallen, he picks one
// of three boxes.

#include <array>

#include "activities/framework/GameActivity.h"
#include "config/types/ItemIds.h"

namespace MonsterCamp {

enum class EnumMonsterCampMode : int32_t { Normal, Advanced };

struct MonsterCampModel {
    static constexpr int32_t Cells = 10;  // cells of the camp on the page, however many attacks it withstands

    bool AdActive = false;                     // the advanced mode is unlocked
    int32_t TotalAttack = 0, AttackTimes = 0;  // attacks that the camp withstands, and those that it has had
    int32_t NeedBullet = 1, AdNeedBullet = 1;  // bullets for one attack, in the normal and the advanced mode
    EnumMonsterCampMode Mode{};
    bool Lottery = false;                        // as sent; shown nowhere
    bool Free = false;                           // the next attack costs nothing
    int32_t CurFreeTimes = 0, MaxFreeTimes = 0;  // free attacks left today, and their limit
    int64_t NextFreeTime = 0;                    // world seconds

    void ParseFrom(const SFSObject& data);  // also updates his bullets
    int32_t BulletsToAttack() const { return Mode == EnumMonsterCampMode::Normal ? NeedBullet : AdNeedBullet; }
    bool IsTold() const { return TotalAttack > 0; }
    bool HasFallen() const { return IsTold() && AttackTimes >= TotalAttack; }
    int32_t CellsLeft() const;
};

class MonsterCampActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    static constexpr const char* IAP_ITEM_ID = "99997";  // the pack that unlocks the advanced mode
    static constexpr std::array<int32_t, 5> BulletItems{ItemIds::Bullets, ItemIds::BoxOfBullets,
                                                        ItemIds::CrateOfBullets, ItemIds::ChestOfBullets,
                                                        ItemIds::TruckloadOfBullets};
    static constexpr int32_t BuyBulletItemId = ItemIds::Bullets;
    static void RefillBullets();  // uses those in his bag, or else leads to the store

    MonsterCampModel Model;
    Subject<> Changed;     // with each reply
    Subject<> CampPlaced;  // another camp than he last attacked: after a login, a switch of the mode or a box

    void SendGetData();
    // `onHit` gets the rewards, which are booked already. He doesn't wait for the reply, so that he can shoot quickly:
    // the page sends one attack at a time.
    void SendAttack(Callback<ItemPresenterInfoList> onHit);
    // The reply lists the contents of the boxes as "reward_array0" to "reward_array2". `whenOver` is called however the
    // request ends.
    void SendChooseBox(Callback<ItemPresenterInfoList, SFSObject> onOpened, Callback<> whenOver);
    void SendSwitchModel();  // switches the mode

    void OnCreate() override;
    void OnAllSystemInitEnd() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
    std::string GetTipStr() override;

private:
    void Parse(const SFSObject& reply);
    void OnCamp(const SFSObject& reply);
    void OnFreeAgain();  // the time of the next free attack has come

    bool mIsInitialized = false;  // the first request has been sent; without an answer, the next login sends it again
};

}  // namespace MonsterCamp
