/*
 * Declares a common base that shows the lord of a tile, and two views on top of it that choose the
 * buttons. Callers reach the views through the static Open methods alone. The base keeps the
 * lord's details, which stay empty until the server replies, while each derived view decides what
 * to ask for and when.
 */
#pragma once
// The pop-ups of a player's city or camp: whose it is, and what can be done there.

#include "worldmap/popups/TileDetailView.h"

class BigMapPlayerView : public TileDetailView {
protected:
    // Protected, so that only the derived views can be made. Both use this one prefab, and each
    // hides the lines it doesn't need.
    BigMapPlayerView() { SetAsset("bigmapview/prefab/tileview/bigmapplayerview.assetbundle"); }
    void OnBind(Binder& node) override;

    void ShowLord(const Ref<TileHolderDetailModel>& detail, const HaveOwnerTileModel& tile);
    void AddProfileButton(const char* key = "108721");  // "Profile"

    Ref<TileHolderDetailModel> mLord;  // none until the reply
    Ref<Node> mProfessionLine, mServerLine, mNewYearButtons;
    Ref<StyledText> mServerValueText;

private:
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mProfessionIcon;
    Ref<StyledText> mPowerValueText, mKillValueText, mProfessionValueText, mAllianceValueText;
};

class BigMapPlayerCityView : public BigMapPlayerView {
public:
    static void Open(const Ref<CityTileModel>& model);

private:
    enum class Action { Details, Buff, Enter, Fight, Appoint, Visit, ResourceHelp, Reinforce };

    void OnBind(Binder& node) override;
    void ShowCity(const Ref<CityTileModel>& city);
    void ResetButtons();
    void AddButtonsAtHome();
    void AddButtons(std::initializer_list<Action> own, std::initializer_list<Action> ally,
                    std::initializer_list<Action> other);
    void Add(Action action);
    void AddFightButtons();
    void AddReinforceButton();
    void AddAppointButton();
    void AddVisitButton();
    void ShowNewYearButton();
    void SendNewYearGift(bool isCard);

    // Set by ShowCity before any button is made; the buttons' handlers read it later.
    Ref<CityTileModel> mCity;
};

class BigMapPlayerCampView : public BigMapPlayerView {
public:
    static void Open(const Ref<CampTileModel>& model);

private:
    void ShowCamp(const Ref<CampTileModel>& camp);
    void ResetButtons(EnumTileOwnerType owner);
};
