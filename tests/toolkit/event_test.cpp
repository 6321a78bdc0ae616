/*
 * Runs click handlers on toolkit objects and checks which were called, by counters and by a list
 * of steps. The first test follows one listener list through adding, removing and replacing. The
 * second alters the list, the sender or its parent from inside a running handler, so a run has to
 * cope with changes to what it is walking over.
 */
#include <gtest/gtest.h>

#include "support/toolkit_world.h"
#include "toolkit/button.h"

namespace Orvane {
namespace {

using Steps = std::vector<std::string>;

struct Counter {
    int calls = 0;
    void Count() { ++calls; }
};

TEST(Listeners, KeepAHandlerOnceAndGiveItBack) {
    Ref<Object> object = new Object();
    Counter one, other;
    object->OnClick(&one, &Counter::Count);
    object->OnClick(&one, &Counter::Count);
    object->OnClick(&other, &Counter::Count);
    object->RunClick();
    EXPECT_EQ(one.calls, 1);
    EXPECT_EQ(other.calls, 1);

    object->On(UIEvent::Click).Remove({&one, &Counter::Count});
    object->RunClick();
    EXPECT_EQ(one.calls, 1);
    // SetClick replaces what was there: other reached 2 in the run before and stays there, while
    // one goes from 1 to 2.
    object->SetClick(&one, &Counter::Count);
    object->RunClick();
    EXPECT_EQ(one.calls, 2);
    EXPECT_EQ(other.calls, 2);
}

TEST(Listeners, MayChangeWhatIsBeingRun) {
    struct Case {
        const char* name;
        std::function<void(Ref<Object>&)> act;
        Steps expected;
    };
    for (const auto& [name, act, expected] : std::vector<Case>{
             {"clears", [](Ref<Object>& object) { object->On(UIEvent::Click).Clear(); }, {"first"}},
             {"replaces", [](Ref<Object>& object) { object->SetClick([] {}); }, {"first"}},
             {"disposes the sender", [](Ref<Object>& object) { object->Dispose(); }, {"first"}},
             {"disposes the parent", [](Ref<Object>& object) { object->Parent()->Dispose(); }, {"first"}},
             {"drops the last reference", [](Ref<Object>& object) { object->RemoveFromParent(), object = nullptr; }, {"first", "second"}},
         }) {
        SCOPED_TRACE(name);
        Ref<Component> parent = new Component();
        Ref<Object> object = new Object();
        parent->AddChild(object);
        Steps steps;
        object->OnClick([&] { steps.push_back("first"), act(object); });
        object->OnClick([&] { steps.push_back("second"); });
        // The last case sets object to null inside the handler, so the run starts from a plain
        // pointer; RunClick itself must keep the sender alive until "second" is noted.
        Object* sender = object.Get();
        sender->RunClick();
        EXPECT_EQ(steps, expected);
    }
}

}  // namespace
}  // namespace Orvane
