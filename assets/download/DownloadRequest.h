#pragma once
// A wish for one file that can be withdrawn. Derived requests make something of the file.

#include "assets/download/DownloadJob.h"
#include "engine/core/Disposable.h"

class DownloadRequestWithCallback : public Counted {
public:
    DownloadRequestWithCallback(Ref<DownloadJobDescriptor> job, EnumGroupPriority group,
                                DownloadCallback success = nullptr, DownloadCallback failure = nullptr);

    const Ref<DownloadJobDescriptor> JobDescriptor;
    const EnumGroupPriority GroupPriority;

    // Asks for the file, which may come before this returns. The handle keeps the request, and withdraws it.
    Disposable Send();

protected:
    virtual void OnDownloaded(DownloadJob job) { mDownloadSuccessCallback(job); }
    virtual void OnDownloadFailed(DownloadJob job) { mDownloadFailureCallback(job); }
    virtual void OnDisposed() {}

private:
    void Dispose();

    DownloadCallback mDownloadSuccessCallback, mDownloadFailureCallback;
};
