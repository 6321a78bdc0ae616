#pragma once

#include "toolkit/button.h"
#include "toolkit/list.h"

namespace Orvane {

/// A list covers what lies below it. On a page that closes by a tap anywhere, one beside the items means that, too.
inline void TapsBesideItemsMean(const Ref<Object>& below, List& list) {
    list.SetClick([below, &list](EventContext& context) {
        for (Object* touched = context.initiator.Get(); touched && touched != &list; touched = touched->Parent())
            if (touched->HasListeners() || dynamic_cast<Button*>(touched)) return;
        below->RunClick();
    });
}

}  // namespace Orvane
