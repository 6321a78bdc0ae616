/*
 * Builds the full-screen logo pane from the ResUpdate package and turns a click on its skip button
 * into the LogoFinish event; nothing here closes the window or opens the next one.
 */
#include "loading/logo_window.h"

#include "data/localization_path.h"
#include "engine/event_system.h"
#include "toolkit/package.h"

namespace Orvane {
void LogoWindow::OnInit() {
    name = "LogoWindow";
    Package::Add("NoUpdate/ResUpdate", LocalizationPath::GetUIResPath("NoUpdate", "ResUpdate"));
    SetContentPane(dynamic_cast<Component*>(Package::CreateObject("ResUpdate", "LogoWindow").Get()));
    if (!ContentPane()) return;
    ContentPane()->MakeFullScreen();
    ContentPane()->GetChild("btnSkip")->SetClick(Delegate<EventContext&>(this, &LogoWindow::OnSkip));
}

void LogoWindow::OnSkip() {
    EventSystem::Instance()->PostEvent(MessageDefine::LogoFinish);
}

}  // namespace Orvane
