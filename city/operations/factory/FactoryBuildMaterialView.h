#pragma once
// The products of a rebuilt factory. The player drags a material to start one, and can pay vouchers to finish it at
// once.

#include "ui/bars/UIActionBarBaseView.h"

class BuildingLogic;
class BuildingModel;
class IconNumberButton;
class ItemCardWithNumber;
class ItemPresenter;
class StyledText;
struct Building_ProducerConfigLine;
struct ConstructionProductionInfo;
struct PointerEvent;

class FactoryBuildMaterialView : public UIActionBarBaseView {
public:
    static void Open(Ptr<BuildingLogic> logic);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::MATERIAL_BACK); }
    void OnBind(Binder& node) override;
    void ShowView(const Ref<BuildingModel>& building);
    void AddProduct(const Building_ProducerConfigLine& product, int32_t unlockLevel);
    void ShowJob();
    void ShowQueue(int32_t secondsLeft);

    void OnBeginDrag(const Building_ProducerConfigLine& product);
    void OnDrag(PointerEvent* event);
    void OnEndDrag(const Building_ProducerConfigLine& product);
    void Produce(const Building_ProducerConfigLine& product, bool buysMissing);

    int32_t SpeedUpPrice() const;
    void OnSpeedUp();
    void SpeedUp();

    Ref<BuildingModel> mBuilding;
    Ref<ConstructionProductionInfo> mProduction;  // null: it makes nothing yet
    Ref<StyledText> mName, mTimeLeft, mHint;
    Ref<IconNumberButton> mSpeedUpButton;
    Ref<ItemCardWithNumber> mProduct;
    Ref<Node> mContent, mRunningJob, mGear, mOverlay;
    Ref<ItemPresenter> mDraggedCard;  // follows the finger
    struct Job {
        std::string ProductId;
        int32_t SecondsLeft = 0;
        bool operator==(const Job&) const = default;
    };
    Job mShownJob{"", -1};
};
