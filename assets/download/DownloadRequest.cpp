/*
 * Joins one job and its callbacks into a request: Send registers two of its own methods with the
 * service, and Dispose withdraws the same two.
 */
#include "assets/download/DownloadRequest.h"

#include "assets/download/DownloadService.h"

DownloadRequestWithCallback::DownloadRequestWithCallback(Ref<DownloadJobDescriptor> job, EnumGroupPriority group,
                                                         DownloadCallback success, DownloadCallback failure)
    : JobDescriptor(std::move(job)),
      GroupPriority(group),
      mOnSuccess(std::move(success)),
      mOnFailure(std::move(failure)) {}

Disposable DownloadRequestWithCallback::Send() {
    // The lambda holds a Ref, so the request lives as long as the handle's callback, even if the
    // caller keeps nothing but the handle.
    Disposable handle(Callback<>([request = Ref(this)] { request->Dispose(); }));
    DownloadService::Download(JobDescriptor, GroupPriority, {this, &DownloadRequestWithCallback::OnDownloaded},
                              {this, &DownloadRequestWithCallback::OnDownloadFailed});
    return handle;
}

void DownloadRequestWithCallback::Dispose() {
    DownloadService::CancelDownloadCallback(JobDescriptor, GroupPriority,
                                            {this, &DownloadRequestWithCallback::OnDownloaded},
                                            {this, &DownloadRequestWithCallback::OnDownloadFailed});
    OnDisposed();
}
