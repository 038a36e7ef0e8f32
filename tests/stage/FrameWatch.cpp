/*
 * Links the living watches from the newest to the oldest; they must end in reverse order, since
 * each destructor puts its predecessor back.
 */
#include "stage/FrameWatch.h"

#include <utility>

static FrameWatch* g_latest = nullptr;

FrameWatch::FrameWatch(std::function<void()> onFrame)
    : m_onFrame(std::move(onFrame)), m_before(std::exchange(g_latest, this)) {}

FrameWatch::~FrameWatch() {
  g_latest = m_before;
}

void FrameWatch::FrameIsOver() {
  for (const FrameWatch* watch = g_latest; watch; watch = watch->m_before) watch->m_onFrame();
}
