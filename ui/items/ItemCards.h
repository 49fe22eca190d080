#pragma once
// Things with their number, and with their name. Most views only need a row of them:
//
//   mRewards = row h100                       in the template; a grid will do, too
//   node("Content/mRewards", mRewards);       a Ref<RewardCardRow>
//   mRewards->SetRewards(quest.Rewards);

#include "ui/items/ItemPresenter.h"
#include "ui/lists/TableViewAdapter.h"
#include "ui/style/StyleIds.h"

class StyledText;

// A presenter and a label.
class NumberedCard : public UIItem {
public:
    Ptr<::ItemPresenter> ItemPresenter() const { return mItemPresenter; }
    Ptr<::ItemPresenter> Presenter() const { return mItemPresenter; }  // the same
    void SetContextScaleSize(Vector2 size);
    void SetNumberVisible(bool visible);
    void SetCommonNumber(int64_t number) { SetCommonNumber(std::to_string(number)); }
    void SetCommonNumber(const std::string& number);
    void SetGray(bool gray) { mItemPresenter->SetGray(gray); }
    void EndBinding() override;  // it no longer follows the thing

protected:
    void BindCard(Binder& node, std::string_view presenter, std::string_view amount);
    void OnInitializeComponent() override;

    Ref<Node> mCardPlace;
    Ref<StyledText> mCount;
    Ref<::ItemPresenter> mItemPresenter;
};

class ItemCardWithNumber : public NumberedCard, public ISelectablePresenter {
public:
    static constexpr const char *RedColor = "<color=#FF0000FF>{0}</color>",
                                *GreenColor = "<color=#00FF00FF>{0}</color>";

    void SetContext(const Ref<ItemPresenterInfo>& data,
                    EnumPresenterStyle style = EnumPresenterStyle::RewardIconOnlyStyle);
    void Binding(const Ref<ItemPresenterInfo>& data, int dataIndex) { SetContext(data); }
    void UpdateNumber();  // follows the count
    void SetScale(float scale) { mScaledPart->SetLocalScale({scale, scale, 1}); }
    void SetNumberPos(Vector3 pos);
    void SetCardAmountFontSize(int32_t size);  // nobody calls it yet

    // ---- other forms of the number. The first two follow the count; the others stay until it changes ----
    void SetConditionNumber(int64_t needNumber);   // "3/5", and gray while it is too few
    void SetConditionNumber2(int64_t needNumber);  // "0/5", red while he has none; nobody calls it
    void SetConditionNumber(int64_t needNumber, EnumTextStyleColorOverride colorStyle);
    void SetConsumeNumber(int64_t consumeNumber, EnumTextStyleColorOverride colorStyle);  // "5/3"
    void SetMultipleNumber(int32_t multiple, EnumTextStyleColorOverride color);           // "3*2"

    void PresentAsSelected() override { mItemPresenter->SetSelectAble(true); }
    void PresentAsUnselected() override { mItemPresenter->SetSelectAble(false); }
    void SetSelectCallback();  // a tap selects it

protected:
    void OnBind(Binder& node) override;

private:
    void FollowCount(const Callback<int64_t>& show);
    void ShowCount(int64_t count);
    std::string CountText(EnumTextStyleColorOverride color = EnumTextStyleColorOverride::None) const;

    Ref<Node> mScaledPart;
    Ref<ItemPresenterInfo> mItem;
};

// A gain: "+12".
class ItemCardWithAmount : public NumberedCard {
public:
    void SetContext(const Ref<ItemPresenterInfo>& info, EnumPresenterStyle style);
    void PlayFlashEffect() { mItemPresenter->PlayFlashEffect(); }
    void SetAmoutTextStyle(TextStyleEnum textStyle);  // nobody calls it yet

protected:
    void OnBind(Binder& node) override { BindCard(node, "itemPresenter", "txtCardAmount"); }
    void OnInitializeComponent() override;
};

class ItemCardWithNameAndNumber : public NumberedCard {
public:
    void SetContext(const Ref<ItemPresenterInfo>& data, EnumPresenterStyle style);
    void Binding(const Ref<ItemPresenterInfo>& data, int dataIndex) { mItemPresenter->SetContext(data); }

protected:
    void OnBind(Binder& node) override;

private:
    Ref<StyledText> mName;
};

// With its number below it.
class ItemCardWithNumberCentered : public NumberedCard {
public:
    void SetContext(const Ref<ItemPresenterInfo>& info, EnumPresenterStyle style);

protected:
    void OnBind(Binder& node) override { BindCard(node, "mCard", "txtCardAmount"); }
};

// Over a row or grid of a template. Its cards are used again, so it may stand in a list's row.
class RewardCardRow : public UIItem {
public:
    Callback<> OnMore;  // set before the rewards, it opens their list in another way
    // With more than maxCount of them, the last place leads to the whole list.
    void SetRewards(const ItemPresenterInfoList& rewards, float side = 100, size_t maxCount = SIZE_MAX);
    void SetGot(bool isGot);
    const std::vector<Ref<ItemCardWithNumber>>& Cards() const { return mCards; }

private:
    void AddMoreCell(const ItemPresenterInfoList& rewards, float side);

    std::vector<Ref<ItemCardWithNumber>> mCards;
    Ref<UIItem> mMore;
};
