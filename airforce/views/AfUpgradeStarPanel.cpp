/*
 * Lists a plane's stars from the highest down to the second, with the bonuses of each, and shows
 * the cost of the next star. A change of the star runs ShowStar, which rebuilds the list and then
 * calls UpdateNeedItems for the cost. The exchange button flips UseNewTool and runs only
 * UpdateNeedItems. Cost and UseNewTool are public, so the owner of the panel can read which way to
 * pay is chosen.
 */
#include "airforce/views/AfUpgradeStarPanel.h"

#include "airforce/views/PlaneViewParts.h"
#include "engine/text/Parse.h"
#include "ui/cells/EffectItems.h"

namespace {

constexpr struct StarBonus {
    GameEffect Effect;
    const char* Icon;
    bool IsPercent;
    int32_t Title, Description;
} starBonuses[] = {
    {GameEffect::PLANE_ADD_VACANCY, "airplane_star_skill1", false, 164978, 164979},            // "Board cells"
    {GameEffect::PLANE_UNLOCK_DRIVER_VACANCY, "airplane_star_skill2", false, 164980, 164981},  // "Pilot seats"
    {GameEffect::ADD_AIR_FORCE_SCIENCE_EFFECT, "airplane_star_skill3", true, 164982, 164983},  // "Research bonus"
    {GameEffect::ADD_AIR_FORCE_EQUIP_EFFECT, "airplane_star_skill4", true, 164984, 164985},    // "Series bonus"
};

class AfUpgradeStarAttrCell : public UIItem {
public:
    void SetData(const StarBonus& bonus, int32_t value, bool isAttained) {
        mBonus = &bonus;
        // Kept without the plus sign for the explanation on a tap: a plain 2 shows as "+2" but is
        // explained as "2", while a percentage of 15 is "15%" in both places.
        mAmount = std::to_string(value) + (bonus.IsPercent ? "%" : "");
        mIcon->SetHotImageId(bonus.Icon);
        ImageExtension::SetGrayForUI(mIcon, !isAttained);
        mValue->SetText(bonus.IsPercent ? mAmount : "+" + mAmount);
    }

private:
    void OnBind(Binder& node) override {
        node("SprIcon", mIcon)("LblValue", mValue)("", [this] {
            PlaneViews::Explain(Lang::GetString(mBonus->Title), Lang::GetString(mBonus->Description, mAmount));
        });
    }

    const StarBonus* mBonus = nullptr;
    std::string mAmount;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mValue;
};

class AirplaneUpgradeStarCell : public UIItem {
public:
    void SetData(const Plane_UpstarConfigLine& line, int32_t star, bool isNew) {
        const bool isAttained = star >= line.Star;
        mTitle->SetText(Lang::GetString("star_num", line.Star));
        mState->SetText(Lang::GetString(isAttained ? "airplane_star_attained" : "airplane_star_not_attained"));
        mState->SetColorOverride(isAttained ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::Gray);
        mStar->SetHotImageId(isAttained ? "hv_star_new" : "hv_star_gray_new");
        std::vector<const StarBonus*> bonuses;
        // Goes through the table, not the line's effects, so bonuses appear in the table's order
        // and an effect missing from the table gets no cell.
        for (const StarBonus& bonus : starBonuses)
            if (std::ranges::count(line.Effect, static_cast<int32_t>(bonus.Effect))) bonuses.push_back(&bonus);
        ShowItems<AfUpgradeStarAttrCell>(mBonuses, bonuses, [&](AfUpgradeStarAttrCell& cell, const StarBonus* bonus) {
            cell.SetData(*bonus, line.TryGetEffectValue(static_cast<int32_t>(bonus->Effect)), isAttained);
        });
        // Clears the effect left from an earlier call, so it can't stay on a star that is no
        // longer the new one.
        RemoveSubitemsFromNode(mStar->GetNode());
        // The new star lights up.
        if (isNew && star == line.Star) AddSubitemToNode<E_AirplaneUpgradeStarCell_dianliang>(mStar->GetNode());
    }

private:
    void OnBind(Binder& node) override {
        node("mSprLight", mStar)("AttrList", mBonuses);
        node("NodeInfo/mLabelStage", mTitle)("NodeInfo/mLabelStatus", mState);
    }

    Ref<UIHotImage> mStar;
    Ref<StyledText> mTitle, mState;
    Ref<Node> mBonuses;
};

bool IsNewToolOffered() { return Tuning().Switch.ClientSwitches.AlloyLinkagePaidSwitch; }

}  // namespace

void AfUpgradeStarPanel::SetData(const Ref<AirplaneInfo>& plane) {
    mPlane = plane;
    // Set before subscribing, so that ShowStar takes only a later change as a new star. Otherwise
    // switching from a plane with 2 stars to one with 4 would light up the fourth as if just
    // gained.
    mShownStar = plane->SyncInfo.Star.Value();
    ClearDisposable();
    plane->SyncInfo.Star.Subscribe({this, &AfUpgradeStarPanel::ShowStar}).AddTo(Disposables());
}

void AfUpgradeStarPanel::OnBind(Binder& node) {
    node("Stars/Viewport/Content", mContent)("NodeBottom/PartList", Cost);
    node("NodeBottom/ExchangeBtn", mExchangeButton, [this] {
        UseNewTool = !UseNewTool;
        UpdateNeedItems();
    });
}

void AfUpgradeStarPanel::ShowStar(int32_t star) {
    // The exchange stores the new star and returns the old one: going from 3 to 4 gives true, and
    // a repeated 4 gives false.
    const bool isNew = std::exchange(mShownStar, star) != star;
    std::vector<const Plane_UpstarConfigLine*> lines;
    for (int32_t lineStar = AIR_PLANE_STAR_MAX; lineStar > 1; --lineStar)  // every plane has the first star
        if (const auto line = Plane_UpstarConfig::GetLineDataByIDAndStar(mPlane->Config.ID, lineStar))
            lines.push_back(line.Raw());
    ShowItems<AirplaneUpgradeStarCell>(
        mContent, lines,
        [=](AirplaneUpgradeStarCell& cell, const Plane_UpstarConfigLine* line) { cell.SetData(*line, star, isNew); });
    UpdateNeedItems();
}

void AfUpgradeStarPanel::UpdateNeedItems() {
    const auto row = mPlane->StarRow();
    const std::vector<std::string_view> ways = Split(row ? row->Need_Item : "", '#');
    const bool hasChoice = IsNewToolOffered() && ways.size() > 1 && !ways[1].empty();
    // Need_Item lists the ways to pay, split by '#'. "A#B" offers both if the switch is on; "A" or
    // "A#" offers only the first. Clearing the flag here keeps a choice made for an earlier star
    // or plane from picking a second way that doesn't exist.
    UseNewTool &= hasChoice;
    mExchangeButton->SetActive(hasChoice);
    Cost->SetCost(ways.empty() ? "" : ways[UseNewTool ? 1 : 0]);
}
