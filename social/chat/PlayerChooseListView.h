#pragma once
// Picks players among the alliance's members, or by a search. It stays open until its caller closes it.

#include "engine/core/Unbuilt.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace Chat {

struct PlayerChooseListViewCellModel : Counted {
    std::string Name, Uid;
    int32_t HeadPicVer = 0;
    double Power = 0;
    bool IsGroupBar = false, IsChecked = false;
};

enum class EnumSelectMode { Normal = 0, OverlaySelect = 1, IrreversibleSelect = 2, Unlimited = 3 };

class PlayerChooseListView : public UIActionBarBaseView {
public:
    enum class EnumTabType { All = 0, FriendList = 1, SearchList = 2 };

    static Ref<PlayerChooseListView> Open() { return Unbuilt(); }

    Callback<Ptr<PlayerChooseListView>, RefList<PlayerChooseListViewCellModel>> OnChooseConfirm;
    EnumSelectMode SelectMode = EnumSelectMode::Normal;
    void SetBtnConfirmText(const std::string& text) { Unbuilt(); }
    void InitAllianceMemberChooseView(const std::string& title, EnumTabType tabType,
                                      const std::vector<std::string>& filteringUids) {
        Unbuilt();
    }
};

}  // namespace Chat
