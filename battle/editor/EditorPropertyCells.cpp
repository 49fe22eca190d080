#include "battle/editor/EditorPropertyCells.h"

#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"

namespace {

// ---- rows ----

class EditorRTSProperty : public UIItem {
public:
    void Binding(const Ref<IPropertyModel>& model) {
        mModel = model;
        Refresh();
    }

private:
    void OnBind(Binder& node) override {
        node("mName", mName);
        node("mValue", mValue);
        node("inp", mInputField);
        node("mFix", mFix, [this] {
            EditorPropertyDetailFactory::CreatePropertyDetailView(mModel, {this, &EditorRTSProperty::Refresh});
        });
    }

    void Refresh() {
        const bool isTyped = mModel->Type == EnumEditorProperty::Type_String;
        mModel->Refresh();
        mName->SetText(mModel->Name);
        mFix->SetActive(!isTyped);
        mValue->SetActive(!isTyped);
        mInputField->SetActive(isTyped);
        mInputField->onValueChanged.Clear();
        if (!isTyped) return mValue->SetText(mModel->Value);
        mInputField->SetText(mModel->Value);
        mInputField->onValueChanged.AddListener({this, [this](const std::string& text) { mModel->SetValue(text); }});
    }

    Ref<IPropertyModel> mModel;
    Ref<StyledText> mName, mValue;
    Ref<InputField> mInputField;
    Ref<StyledButton> mFix;
};

class EditorRTSPropertyDesc : public UIItem {
public:
    void Binding(const Ref<IPropertyModel>& model) {
        mModel = model;
        mDesc->SetText(model->Value);
        mBg->SetActive(model->CanChoose);
    }

private:
    void OnBind(Binder& node) override {
        node("mBg", mBg, [this] { mModel->SaveAction(mModel); });
        node("mDesc", mDesc);
    }

    Ref<IPropertyModel> mModel;
    Ref<StyledText> mDesc;
    Ref<AdvancedImage> mBg;
};

// ---- windows ----

class EditorRTSModifyCustomProperty : public UIAlertBody {
public:
    void ShowView(const Ref<IPropertyModel>& model) {
        mLblTitle->SetText(model->Name);
        EditorPropertyCellFactory::CreatePropertyCells(*this, mLayerContent, model->List);
    }

private:
    void OnBind(Binder& node) override {
        node("CCNode/Title/txt_Title", mLblTitle);
        node("CCNode/m_layerContent", mLayerContent);
    }

    Ref<StyledText> mLblTitle;
    Ref<TableView> mLayerContent;
};

// Whatever is typed is written at once; an element can't be taken away.
class EditorRTSModifyListStringProperty : public UIAlertBody {
public:
    void ShowView(const Ref<IPropertyModel>& model, Callback<> complete) {
        mPropertyModel = model;
        mEditorCompleteAction = std::move(complete);
        mLblTitle->SetText(model->Name);
        for (const Ref<IPropertyModel>& element : model->List) element->SaveAction = SaveElement();
        ShowElements();
    }

private:
    void OnBind(Binder& node) override {
        node("CCNode/Title/txt_Title", mLblTitle);
        node("CCNode/m_layerContent", mLayerContent);
        node("CCNode/mAdd", &EditorRTSModifyListStringProperty::OnAdd);
    }

    EditorPropertyModelFactory::SaveAction SaveElement() {
        return {this, [this](Ptr<IPropertyModel>) { mPropertyModel->SaveAction(mPropertyModel); }};
    }

    void ShowElements() { EditorPropertyCellFactory::CreatePropertyCells(*this, mLayerContent, mPropertyModel->List); }

    void OnAdd() {
        mPropertyModel->List.push_back(EditorPropertyModelFactory::CreatePropertyModel_String(
            std::to_string(mPropertyModel->List.size()), "", SaveElement()));
        ShowElements();
    }

    void OnDestroy() override {
        std::exchange(mEditorCompleteAction, nullptr)();
        UIAlertBody::OnDestroy();
    }

    Ref<IPropertyModel> mPropertyModel;
    Callback<> mEditorCompleteAction;
    Ref<StyledText> mLblTitle;
    Ref<TableView> mLayerContent;
};

class EnumChooseCell : public UIItem {
public:
    Callback<> OnSelect;

    void SetText(const std::string& text) { mLblDesc->SetText(text); }

private:
    void OnBind(Binder& node) override {
        node("mlblDesc", mLblDesc);
        node("", [this] { OnSelect(); });
    }
    Ref<StyledText> mLblDesc;
};

class EnumChooseView : public UIAlertBody {
public:
    void ShowView(const Ref<IPropertyModel>& model, const Callback<>& complete) {
        mLblTitle->SetText(model->Name);
        ShowRows<EnumChooseCell>(mLayerContent, model->List, [=, this](EnumChooseCell& cell, const auto& choice) {
            cell.SetText(choice->Value);
            cell.OnSelect = {this, [=, this] {
                                 const Ref<EnumChooseView> alive(this);
                                 model->Value = choice->Value;
                                 complete();
                                 CloseAlert();
                             }};
        });
    }

private:
    void OnBind(Binder& node) override {
        node("CCNode/Title/txt_Title", mLblTitle);
        node("CCNode/m_layerContent", mLayerContent);
    }

    Ref<StyledText> mLblTitle;
    Ref<TableView> mLayerContent;
};

class ModifyPropertyView : public UIAlertBody {
public:
    ModifyPropertyView() { SetAsset("rts/prefab/editor/editorrtsmodifyproperty.assetbundle"); }

    void ShowView(const std::string& description, Callback<std::string> confirmAction) {
        mConfirmAction = std::move(confirmAction);
        mName->SetText(description);
    }

private:
    void OnBind(Binder& node) override {
        node("property/Title/Name", mName);
        node("property/inp", mInput);
        node("property/mBtnConfirm", [this] {
            const Ref<ModifyPropertyView> alive(this);
            mConfirmAction(std::string(mInput->GetText()));
            CloseAlert();
        });
    }

    Callback<std::string> mConfirmAction;
    Ref<StyledText> mName;
    Ref<InputField> mInput;
};

}  // namespace

void EditorPropertyCellFactory::CreatePropertyCells(UIContainer& owner, Ptr<TableView> table,
                                                    const RefList<IPropertyModel>& models) {
    RowList rows;
    for (const Ref<IPropertyModel>& model : models)
        if (model->Type == EnumEditorProperty::Type_Desc)
            rows.Add<EditorRTSPropertyDesc>(model);
        else
            rows.Add<EditorRTSProperty>(model);
    owner.ShowRows(table, rows);
}

void EditorPropertyDetailFactory::CreatePropertyDetailView(const Ref<IPropertyModel>& model,
                                                           const Callback<>& completeAction) {
    const Callback<> complete = [model, completeAction] {
        model->SaveAction(model);
        completeAction();
    };
    if (model->Type == EnumEditorProperty::Type_Class)
        OpenAlert<EditorRTSModifyCustomProperty>()->ShowView(model);  // each of its rows saves itself
    else if (model->Type == EnumEditorProperty::Type_ListString && model->CanEditor)
        OpenAlert<EditorRTSModifyListStringProperty>()->ShowView(model, complete);
    else if (model->Type == EnumEditorProperty::Type_ListString)
        OpenAlert<EnumChooseView>()->ShowView(model, complete);
}

void EditorRTSModifyProperty::Open(const std::string& description, Callback<std::string> confirmAction) {
    OpenAlert<ModifyPropertyView>()->ShowView(description, std::move(confirmAction));
}
