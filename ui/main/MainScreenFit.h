#pragma once
// Fits the bars of the main screen to a phone or a tablet, and to what is shown: the buttons at the bottom share the
// width, the icons of events end above the buttons below them, and a building's menu gets room. UIMainTD says what is
// shown.

#include "engine/math/Vector.h"
#include "ui/main/IMainUIProperty.h"

class AlphaGroup;

class MainScreenFit : public Counted {
public:
    void OnBind(Binder& node, const OrderedMap<EnumUIMainFragment, Ref<Node>>& hosts);
    void Begin(Ptr<IMainUIProperty> chat);  // once its pieces are made
    void OnFrame();
    void SpreadBottomButtons();       // after some were shown or hidden
    static bool ShowsBuildingMenu();  // the buttons around the selected building

private:
    void FitScreen();
    void FitEventIcons();
    void ScaleFor(bool isTablet);
    void MakeRoomForMenu();

    RefList<Node> mBottomButtons;
    RefList<AlphaGroup> mAroundTheCity;
    Ref<Node> mRightTop, mTopCenter, mEntries, mQuests, mLeftDown, mRightDown, mBottomMenuBackground;
    Ref<IMainUIProperty> mChat;
    Vector2 mChatPlace, mChatSize;  // on a phone
    bool mIsForTablet = false;      // it is laid out for one
    bool mHasMadeRoom = false;      // for the buttons around a building
};
