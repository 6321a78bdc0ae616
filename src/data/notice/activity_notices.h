#pragma once

namespace Orvane {

class NoticeCenter;

/// Activities, announcements and the carnival's days come and go. Each has a mark by its place in its list; one beyond the
/// list's end is dark.
void RefreshActivityNotices(NoticeCenter& center);

}  // namespace Orvane
