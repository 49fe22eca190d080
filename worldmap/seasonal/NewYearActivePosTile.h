#pragma once
// A player's tent of the spring festival. A march of its owner guards it, and allies help.

#include "worldmap/popups/TileDetailView.h"
#include "worldmap/tiles/BaseTileRender.h"

class NewYearActivePosDetailModel : public TileDetailModel {
public:
    std::string Name;     // of the player to whom the place belongs
    int64_t EndTime = 0;  // world milliseconds; 0: not told
    bool CanCallHelp = false;

    void ParseFrom(const SFSObject& data) override;
};

class NewYearActivePosTileModel : public BaseTileModel {
public:
    explicit NewYearActivePosTileModel(WorldMapSystem& system)
        : BaseTileModel(system, EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT) {}

    std::string OwnerUid;
    Ref<NewYearActivePosDetailModel> DetailModel;  // the latest one from the server

    bool IsMyTile() const;
    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override {
        return DetailModel = ParsedDetail<NewYearActivePosDetailModel>(reply);
    }
};

// Only the player's own tent has this plate, which looks like that of his city.
class NewYearActivePosHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mNameplate, mNameOrnament;
    Ref<StyledText> mPlayerNameText;
};

class NewYearActivePosTileRender : public DownloadedTileRender<NewYearActivePosTileModel, NewYearActivePosHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;
    static TileAsset Body();

private:
    TileAsset AssetOf(const NewYearActivePosTileModel&) const override { return Body(); }
};

class BigMapNewYearActivePosTileView : public TileDetailView {
public:
    static void Open(const Ref<NewYearActivePosTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowTent(const Ref<NewYearActivePosTileModel>& tent);
    void ShowDetail(const Ref<NewYearActivePosDetailModel>& detail);
    void OnDetailFailed() override { SetWaitingVisible(false); }
    void ResetButtons();
    void AddOwnButtons();  // at his own tent

    Ref<NewYearActivePosTileModel> mTent;
    Ref<CountdownLabel> mTimeLeft;
};
