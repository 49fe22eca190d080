#pragma once
// The preview of the player's own city, which may be moved for an item, for gold, or for free into a small throne's
// range.

#include "worldmap/tools/MoveTileRenderProperty.h"

class DiscountIconNumberButton;

class WorldmapMoveCityHud : public MoveTileHud {
public:
    Callback<> ConfirmFreeClicked;

    // Shows what the move costs, unless it is free.
    void SetConfirmContentAsItem(int32_t goodsId, const std::string& buttonText, int32_t count);
    void SetConfirmContentAsGold(const std::string& buttonText, int32_t originalPrice, int32_t price);
    void SetFree(bool isFree);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override { SetFree(false); }
    void SetContent(const std::string& icon, const std::string& buttonText, int32_t count,
                    const std::string& originalPrice);  // empty: there is no discount

    Ref<DiscountIconNumberButton> mPricedButton;
    Ref<Node> mFreeButton;
    Ref<StyledText> mFreeText;
};

class MoveCityRender : public MoveTileRenderProperty {
public:
    // If the move is free wherever the city goes, there is only the free button.
    MoveCityRender(WorldMapSystem& system, bool isFree) : MoveTileRenderProperty(system), mIsFree(isFree) {}
    void Initialize(int32_t mainCityLevel, int32_t skinID);

    Callback<RapidVector2Int> OnConfirmToMoveCityFree;
    Ptr<WorldmapMoveCityHud> CityHud() const { return Cast<WorldmapMoveCityHud>(Hud()); }

    bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const override;
    void OnLogicPositionChanged() override;

private:
    Ref<MoveTileHud> CreateHud() override;
    void OnCantMoveToast() override;
    bool IsOpenInEvent(RapidVector2Int cell) const;
    bool IsTaken(RapidVector2Int cell) const;

    const bool mIsFree;
};
