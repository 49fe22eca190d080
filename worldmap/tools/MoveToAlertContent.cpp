/*
 * Holds two windows: one asks for a kingdom and a position, the other covers the screen until it
 * is tapped. The first fills its fields from the last place asked for, or from the player's home,
 * and corrects them while he types. The button stores the input, checks the kingdom, closes the
 * window and calls back with the place. The stored place is shared by all openings of the window.
 */
#include "worldmap/tools/MoveToAlertContent.h"

#include "app/localization/LocalizationService.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/tilemap/TileMapBridge.h"

namespace {

constexpr int32_t highestKingdom = 9999;
constexpr int frenchFontSize = 17;  // "Royaume" and its number stand side by side

struct AskedPlace {
    int32_t x, y, kingdom;
};
Slot<std::optional<AskedPlace>> lastAsked;

int32_t NumberIn(const InputField& field) { return NumberOrZero(field.GetText()); }

// While he types: accepts only numbers from 0 to `highest`.
void Limit(InputField& field, int32_t highest) {
    // With a highest of 9999, "12000" becomes "9999", "-5" becomes "0", "007" becomes "7" and
    // "abc" is emptied. The comparison keeps this from going round in circles: text that is
    // already valid isn't set again.
    field.onValueChanged.AddListener({&field, [&field, highest] {
                                          const auto number = ParseNumber<int32_t>(field.GetText());
                                          const std::string valid =
                                              number ? std::to_string(std::clamp(*number, 0, highest)) : "";
                                          if (field.GetText() != valid) field.SetText(valid);
                                      }});
}

}  // namespace

void MoveToAlertContent::Open(EnumMoveToAlertType type, Chosen onConfirmNavigate) {
    const auto body = OpenAlert<MoveToAlertContent>();
    body->mOnConfirm = std::move(onConfirmNavigate);
    // Without the row, its two fields are still filled, and their numbers still reach the
    // callback.
    body->mPlaceRow->SetActive(type == EnumMoveToAlertType::WorldMap);
}

void MoveToAlertContent::OnBind(Binder& node) {
    node("BattleFieldRoot", mKingdomRow);
    node("BattleFieldRoot/BattleFieldText", mKingdomText);
    node("BattleFieldRoot/EditboxKingdom", mKingdomField);
    node("BattleFieldRoot/FailedSpr", mNoSuchKingdomMark);
    node("PosRoot", mPlaceRow);
    node("PosRoot/EditboxX", mXField);
    node("PosRoot/EditboxY", mYField);
    node("m_GotoBtn", &MoveToAlertContent::OnClickGoto);
}

void MoveToAlertContent::OnInitializeComponent() {
    WorldMapSystem& world = *Systems().WorldMap();
    if (!*lastAsked) {
        const RapidVector2Int home = world.GetHomePosition();
        *lastAsked = AskedPlace{home.x, home.y, world.GetHomeServerId()};
    }
    const RapidVector2Int size = TileMapBridge::sWorldMax();
    const struct {
        InputField& field;
        int32_t initial, highest;
    } fields[] = {{*mKingdomField, (*lastAsked)->kingdom, highestKingdom},
                  {*mXField, (*lastAsked)->x, size.x},
                  {*mYField, (*lastAsked)->y, size.y}};
    for (const auto& each : fields) {
        each.field.SetText(std::to_string(std::clamp(each.initial, 0, each.highest)));  // this map may be smaller
        // Attached after the first text is set, which is why that text is clamped by hand above.
        Limit(each.field, each.highest);
    }
    mKingdomField->onValueChanged.AddListener({this, &MoveToAlertContent::OnKingdomChanged});
    // The text was set before anyone listened, so the mark needs this first call.
    OnKingdomChanged();
    if (LocalizationService::Instance().IsFrench()) mKingdomText->SetFontSize(frenchFontSize);
    mKingdomRow->SetActive(!User().IsInRoom());
}

void MoveToAlertContent::OnKingdomChanged() {
    mNoSuchKingdomMark->SetActive(!Systems().WorldMap()->NavigateController().CheckPosValid(NumberIn(*mKingdomField)));
}

void MoveToAlertContent::OnClickGoto() {
    const UserSession& user = User();
    // Stored before the check, so that a refused kingdom is shown again too.
    const AskedPlace place{NumberIn(*mXField), NumberIn(*mYField), NumberIn(*mKingdomField)};
    *lastAsked = place;
    // "There is no such kingdom." In a room he isn't asked for one.
    if (!user.IsInRoom() && !Systems().WorldMap()->NavigateController().CheckPosValid(place.kingdom))
        return ToastOf(165328);
    CloseAlert();
    // In a room the kingdom's row is hidden, so its number is passed over for the current server.
    mOnConfirm(user.IsInRoom() ? user.CurrentServerId : place.kingdom, place.x, place.y);
}

// ---- a tap that nothing else gets ----

void BlockView::Open(Callback<> action) {
    UIManager::CreateView<BlockView>(ViewLayer::Max, /*isFullScreen=*/true)->mOnClick = std::move(action);
}

void BlockView::OnBind(Binder& node) {
    node("Image", [this] {
        // Keeps the view alive until Close, even if the action lets go of it.
        const Ref<BlockView> self = this;
        mOnClick();
        Close();
    });
}
