/*
 * Shows a row for each blocked player, with a button that asks the server to unblock. Pressing it
 * doesn't touch the row: the reply removes the entry from BlockList(), whose observer then makes
 * the view draw its rows again. On opening, the view shows the list at hand or, if none has been
 * received yet, requests it first.
 */
#include "settings/blocklist/ChatShieldUnlockView.h"

#include "settings/blocklist/ChatShieldDataController.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

class ChatShieldUnlockCell : public UIItem {
public:
    void Binding(const Ref<ChatShieldData>& entry) {
        // The button reads the uuid from here when it is pressed, so a row that is used again
        // unblocks the player it shows now.
        mEntry = entry;
        mPlayerHead->SetPlayerInfo(entry->Other, entry->PicVer);
        mName->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(entry->Abbr, entry->Name)));
        mPower->SetText(std::to_string(entry->Power));
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mPlayerHead);
        node("Texts/mLblName", mName);
        node("Texts/Power/mLblPower", mPower);
        node("mBtnUnlock", [this] { BlockList().SendChatShieldUnlock(mEntry->Uuid); });
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mPower;
    Ref<ChatShieldData> mEntry;
};

}  // namespace

void ChatShieldUnlockView::Open() { UIManager::CreateActionBarView<ChatShieldUnlockView>(); }

void ChatShieldUnlockView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::UnblockPlayers));
}

void ChatShieldUnlockView::OnBind(Binder& node) {
    node("mInfoList", mPlayers);
    node("mLblEmpty", mEmptyHint);
}

void ChatShieldUnlockView::OnInitializeComponent() {
    const Callback<> refresh(this, &ChatShieldUnlockView::ShowPlayers);
    // The subscription ends with the view's disposables, so the controller doesn't call a view
    // that is gone.
    BlockList().ChatShieldUnlockObserver.Subscribe(refresh).AddTo(Disposables());
    if (BlockList().IsGetInfo)
        refresh();
    else
        BlockList().SendGetList(refresh);
}

// While the first list is still on its way this hasn't run, so an empty list isn't announced too
// early.
void ChatShieldUnlockView::ShowPlayers() {
    const RefList<ChatShieldData>& entries = BlockList().ListChatShieldData();
    ShowRows<ChatShieldUnlockCell>(mPlayers, entries);
    mEmptyHint->SetActive(entries.empty());
}
