/*
 * Gives one file interface over two sources: a pack element, when m_element has a pack number of 0
 * or more, and otherwise the loose m_file. Open chooses the source and the other methods follow
 * it.
 */
#include "core/packs/KPakFile.h"

#include <algorithm>

#include "core/packs/KPakList.h"

namespace {
int s_packsFirst = 1;
}

void g_SetPakFileMode(int mode) { s_packsFirst = mode; }

bool KPakFile::Open(const char* name, int kind) {
  Close();
  if (!name || !*name) return false;
  if (s_packsFirst) return openElement(name, kind) || m_file.Open(name);
  return m_file.Open(name) || openElement(name, kind);
}

bool KPakFile::openElement(const char* name, int kind) {
  if (g_pPakList && g_pPakList->pGetFilePath(name, m_element, kind)) return true;
  // IsFileInPak() goes by this reference, so nothing of a failed search may remain.
  m_element = {};
  return false;
}

void KPakFile::Close() {
  m_file.Close();
  m_element = {};
}

size_t KPakFile::Read(void* buffer, size_t length) {
  if (!IsFileInPak()) return m_file.Read(buffer, length);
  // The list is looked up at each read, as it may have been destroyed since Open.
  return g_pPakList ? g_pPakList->ElemFileRead(m_element, buffer, static_cast<uint32_t>(length)) : 0;
}

uint32_t KPakFile::Size() { return IsFileInPak() ? static_cast<uint32_t>(m_element.size) : m_file.Size(); }

int KPakFile::Tell() const { return IsFileInPak() ? m_element.position : m_file.Tell(); }

uint32_t KPakFile::Seek(int offset, int whence) {
  if (!IsFileInPak()) return m_file.Seek(offset, whence);
  int64_t place = offset;
  if (whence == SEEK_CUR) place += m_element.position;
  if (whence == SEEK_END) place += m_element.size;
  // The position stays within the element: with 100 bytes, -10 from SEEK_END gives 90 and +10
  // gives 100.
  m_element.position = static_cast<int32_t>(std::clamp<int64_t>(place, 0, m_element.size));
  return static_cast<uint32_t>(m_element.position);
}
