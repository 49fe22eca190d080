/*
 * Answers what the page of an alliance building asks for: title, state, defence and time lines,
 * troops, and what its buttons do. The base holds the building and the steps of a withdrawal,
 * while each of the three kinds fills in the rest from its own tile model. Title and state are
 * read from the model at each call, so they follow it as it changes.
 */
#pragma once
// The contents of a building's page for a fortress, a mine and a super weapon.

#include "alliance/war/AllianceWeaponAreaDetailViewAdapter.h"
#include "worldmap/territory/TerritoryTiles.h"

enum class AllianceRankType : int32_t;

// The base of all three. Before a building is withdrawn, the player is asked twice.
class AllianceBuildingDetailAdapter : public AllianceWeaponAreaDetailViewAdapter {
public:
    Ref<BaseTileModel> GetModel() const override { return mBuilding; }
    std::string GetTitle() const override { return mBuilding->Title(); }
    std::string GetStatText() const override;
    std::string GetButtonLabelText() const override;
    Callback<> GetWithDrawBtnCallback() override;

protected:
    // Holds what differs by kind, so that the steps of asking can stay in the base. RankTooLow is
    // a bare pointer that owns nothing: give it a literal or a text that outlives the struct.
    struct Withdrawal {
        AllianceRankType LowestRank;
        const char* RankTooLow;  // keys of texts
        std::string Question, SecondQuestion;
    };

    explicit AllianceBuildingDetailAdapter(Ref<AllianceBuildingTileModel> building) : mBuilding(std::move(building)) {}
    virtual Withdrawal GetWithdrawal() const = 0;
    // Lets a withdrawal go on unless a kind overrides it; of the three, only the fortress does.
    virtual bool CheckBeforeSecondQuestion() const { return true; }
    const AreaTileModelComponent& Area() const { return mBuilding->Area(); }
    EnumAreaState State() const { return mBuilding->AreaState(); }
    std::string DefenceText() const;  // 160/1000
    std::string SoldiersText() const;
    static bool IsInSelfServer();

private:
    void AskToWithdraw();
    void AskAgain();
    void Withdraw();

    const Ref<AllianceBuildingTileModel> mBuilding;
};

class AllianceAreaDetailAdapter : public AllianceBuildingDetailAdapter {
public:
    explicit AllianceAreaDetailAdapter(const Ref<AllianceAreaTileModel>& area)
        : AllianceBuildingDetailAdapter(area), mArea(area) {}

    ModelImage::Model Get3DModel() const override;
    EnumTextStyleColorOverride GetStatTextStyleEnum() const override { return EnumTextStyleColorOverride::Warning; }
    Line GetDefLine() const override;
    Line GetTimeLine() const override;
    std::vector<Line> GetTroopLines() const override;
    std::string GetTipsLableText() const override;
    bool ShowTableView() const override { return mArea->IsAlliance(); }
    TipType GetMarchTipText() const override;
    Callback<> GetHelpBtnCallback() const override;
    std::string GetButtonLabelText() const override;

private:
    Withdrawal GetWithdrawal() const override;
    bool CheckBeforeSecondQuestion() const override;

    // The same object as the base's mBuilding, kept under its own type so that no cast is needed.
    // Both are const and set together in the constructor, so they can't drift apart.
    const Ref<AllianceAreaTileModel> mArea;
};

class AllianceAreaMineDetailAdapter : public AllianceBuildingDetailAdapter {
public:
    explicit AllianceAreaMineDetailAdapter(const Ref<AllianceAreaMineTileModel>& mine)
        : AllianceBuildingDetailAdapter(mine), mMine(mine) {}

    ModelImage::Model Get3DModel() const override;
    std::string GetStatText() const override;
    EnumTextStyleColorOverride GetStatTextStyleEnum() const override { return EnumTextStyleColorOverride::Warning; }
    Line GetDefLine() const override;
    Line GetTimeLine() const override;
    std::vector<Line> GetTroopLines() const override;
    std::string GetTipsLableText() const override;
    int32_t GetMaxPlayerCount() const override;
    bool CanDismiss() const override;
    int32_t GetHelpLinkId() const override { return 45222; }

private:
    Withdrawal GetWithdrawal() const override;
    Ref<ResourceTileDetailModel> PlayersGathering() const;  // none: he doesn't gather there

    const Ref<AllianceAreaMineTileModel> mMine;
};

class AllianceWeaponDetailAdapter : public AllianceBuildingDetailAdapter {
public:
    explicit AllianceWeaponDetailAdapter(const Ref<AllianceWeaponTileModel>& weapon)
        : AllianceBuildingDetailAdapter(weapon), mWeapon(weapon) {}

    ModelImage::Model Get3DModel() const override;
    EnumTextStyleColorOverride GetStatTextStyleEnum() const override;
    Line GetDefLine() const override;
    Line GetTimeLine() const override;
    std::vector<Line> GetTroopLines() const override;
    std::string GetTipsLableText() const override;

private:
    Withdrawal GetWithdrawal() const override;
    // This reading of the state belongs to the weapon alone: a mine has the same Astate_Destroy
    // while somebody gathers in it, which is no siege.
    bool IsUnderSiege() const { return State() == EnumAreaState::Astate_Destroy; }

    const Ref<AllianceWeaponTileModel> mWeapon;
};
