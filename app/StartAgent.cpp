#include "app/StartAgent.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Slot.h"
#include "foundation/basic/Agent.h"

void StartAgent(Ptr<Node> root) {
    static Slot<DisposableAsset<Template>> windowSlot;
    // Filled before the loader's slot, and so emptied after it: at shutdown, giving the window's asset back to the
    // loader would be logged to a file that is closed by then.
    DisposableAsset<Template>& window = *windowSlot;
    window = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix("uicommon/prefab/uiwindow"), "");
    Agent::Init(root, window.LoomEngineAsset());
}
