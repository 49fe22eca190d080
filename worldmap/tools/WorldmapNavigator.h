#pragma once
// The map's pieces of the main screen.

#include "engine/math/RapidVector2Int.h"
#include "ui/main/IMainUIProperty.h"

class UIRedPointDigital;

struct EnumNavigatorSegment {
    enum : int32_t { Coords = 1, GoBackToSelfServer = 2, CrossServerCountDown = 4 };  // Coords are always shown
};

// Where he looks, his noted places, and the way back from another battle field.
class WorldmapNavigator : public IMainUIProperty {
public:
    WorldmapNavigator() : IMainUIProperty({SceneType::BigMap}) {}
    void SetSegments(int32_t segments);

private:
    struct Location {
        int32_t x, y, battleField;
        bool isElsewhere;
        bool operator==(const Location&) const = default;
    };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowCoords();
    void OnClickCoords();

    Ref<Node> mFavoriteButton, mGoBackButton, mTimeLeftPanel, mBusy;
    Ref<UIRedPointDigital> mNewFavorites;
    Ref<StyledText> mCoordsText, mTimeLeftText;
    SerialDisposable mCountdown;
    std::optional<RapidVector2Int> mPlace;  // the middle of the view
    std::optional<Location> mLocation;      // shown in the text
};

// Points home from the edge of the screen while the player's city is out of sight.
class WorldmapHomeIndicator : public IMainUIProperty {
public:
    WorldmapHomeIndicator() : IMainUIProperty({SceneType::BigMap}) {}
    void SetOffScreen();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void PointHome();
    void ShowDistance(int32_t kilometres);

    Ref<Node> mArrow;
    Ref<StyledText> mDistanceText;
    int32_t mShownKilometres = -1;
};
