#pragma once
// The map of all kingdoms. It is dragged, and zoomed with two fingers or the wheel; a tap looks at a kingdom.

#include "ui/bars/UIActionBarBaseView.h"

class ScrollArea;

class ServerListView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::NORMAL_BACK); }
    void OnBind(Binder& node) override;
    void ShowKingdoms();
    void OnClickMoveToServer();
    void OnClickKingdom(int32_t serverId);
    Vector2 BoardPositionFor(int32_t serverId) const;  // of the board, with that kingdom in the middle of the view
    void Zoom();

    Ref<ScrollArea> mScroll;
    Ref<Node> mContent, mPaths, mKingdoms;
};
