/*
 * Fills a row with one item for each place of a team: first the players, then free places. A seat
 * without a uid counts as free, and this alone decides whether the head or the empty place is
 * shown. A press travels from the seat's button through its OnPress to the row's OnSeat, with the
 * index of the place.
 */
#include "activities/common/HeadSeats.h"

#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace {

class HeadSeat : public UIItem {
public:
    Callback<> OnPress;

    void Binding(const SeatedPlayer& player) {
        const bool isFree = player.Uid.empty();
        mNoPlayer->SetActive(isFree);
        mPlayerHead->SetActive(!isFree);
        if (!isFree) mPlayerHead->SetPlayerInfo(player.Uid, player.PicVer);
        mName->SetText(AsTyped(player.Name));
        mPlace->SetEnabled(bool(OnPress));
        mInvitation->SetActive(bool(OnPress));
    }

private:
    void OnBind(Binder& node) override {
        node("Place", mPlace, [this] { OnPress(); });
        node("Place/mNoPlayer", mNoPlayer)("Place/mNoPlayer/mInvitation", mInvitation);
        node("Place/mPlayerHead", mPlayerHead)("mLblName", mName);
    }

    Ref<UIButton> mPlace;
    Ref<Node> mNoPlayer, mInvitation;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName;
};

}  // namespace

void HeadSeats::ShowSeats(int32_t places, const std::vector<SeatedPlayer>& players) {
    // The number of places decides the length: 5 places and 2 players give 3 free seats, while
    // players beyond the last place are cut off.
    constexpr int32_t maxSeats = 100;  // if the server sends a wrong number
    std::vector<SeatedPlayer> seats = players;
    seats.resize(std::clamp(places, 0, maxSeats));
    ShowItems<HeadSeat>(Root(), seats, [this](HeadSeat& seat, const SeatedPlayer& player, int index) {
        // Must be set before Binding, which reads OnPress to enable the button and to show the
        // invitation.
        if (OnSeat) seat.OnPress = {this, [this, index] { OnSeat(index); }};
        seat.Binding(player);
    });
}
