#pragma once
// The main screen, over the city and the world map. It has a table of pieces (ui/main/entries/), each on a node of its
// template. A piece is shown if it belongs to the scene and its own condition is met.

#include "engine/math/Vector.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/main/IMainUIProperty.h"

class MainScreenFit;
class UIViewLayer;

// Names the bars of the city, the map and a visit, and the class of each piece.
void RegisterMainScreen(UIViewLayer& layer);

// A bar that lies over a city, and answers taps on its ground.
class CityActionBar : public UIActionBarBaseView {
public:
    void OnNothingClickEffect();  // shows where he has tapped

private:
    Ref<UIItem> mNothingClickEffect;
};

class UIMainTD : public CityActionBar {
public:
    template <class T = IMainUIProperty>
    Ptr<T> GetItemByType(EnumUIMainFragment type) const {  // none while nobody has registered its class
        return Cast<T>(Ptr<IMainUIProperty>(mItems.Get(type)));
    }
    void UpdateViewFragments();           // checks the conditions of all pieces again
    Vector3 GetPowerSprPosition() const;  // in the world: gained power flies there
    Rect MovePropertyRect() const;  // the area of the screen that its bars leave free, for placing things on the map

    void OnResume() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void CreateItems();
    void EnterScene(SceneType targetSceneType);
    void LightSceneButton();
    void UpdateMapPieces();
    void UpdateHomeClickHandling();
    void FoldQueues();
    void UpdateHomeRedDot();

    OrderedMap<EnumUIMainFragment, Ref<Node>> mHosts;
    OrderedMap<EnumUIMainFragment, Ref<IMainUIProperty>> mItems;
    RefList<Node> mSelectedMarks;  // on the buttons that lead to scenes
    Ref<MainScreenFit> mFit;
    Ref<Node> mHomeRedDot, mRightTop, mPassBubble;
    Ref<Node> mMovePropertyStart, mMovePropertyEnd;
    SceneType mSceneType = SceneType::Home;
};

// In another player's city there is only the way back.
class VisitBuildingUIMain : public CityActionBar {
public:
    bool OnKeyBack() override;

private:
    void OnCreateProvider() override;
};
