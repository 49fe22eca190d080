#pragma once
// What the views of marches share: the heroes and soldiers of a troop, and how far it has come.

#include "ui/core/UIObject.h"
#include "worldmap/marches/MarchDetailModel.h"

class HeroCardInfo;
class SoldierCell;
struct ArmsConfigLine;
class ItemSwitchModel;
class MassMarchTeamMemberModel;

// One kind of soldiers, with its name and number.
class MarchArmyInfoSoldierNewItem : public UIItem {
public:
    void InitMarchArmyInfoItem(Ptr<const ArmsConfigLine> line, int32_t armyNumber, const char* pattern = "{0}");

private:
    void OnBind(Binder& node) override;

    Ref<SoldierCell> mSoldier;
    Ref<StyledText> mNameText, mCountText;
};

namespace TroopParts {

constexpr Vector2 HeroSize{112, 112};

const ItemSwitchModel& Switches();  // which say whether heroes and planes are hidden

// These leave out heroes without a kind, and soldiers whose number is 0 or whose kind is unknown.
RefList<HeroCardInfo> CardsOf(const std::vector<HeroesModel>& heroes);
RefList<HeroCardInfo> SeenCardsOf(const std::vector<HeroesModel>& heroes);  // none while heroes are hidden
std::vector<SoldiersModel> Known(std::vector<SoldiersModel> soldiers);
void ShowSoldiers(UIContainer& owner, Ptr<Node> grid, const std::vector<SoldiersModel>& soldiers,
                  const char* pattern = "{0:N0}");

// Shows the heroes and soldiers of an unfolded row, each in its grid. Without a troop the row is folded.
void ShowTroop(UIContainer& owner, Ptr<Node> heroGrid, Ptr<Node> soldierGrid,
               Ptr<const MassMarchTeamMemberModel> troop);

float Progress(int64_t remaining, int64_t total);  // 0 to 1; 1 if `total` is 0

}  // namespace TroopParts
