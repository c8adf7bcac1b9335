#pragma once
#include "older/windows/tasks/KuiTaskInfo.h"

// The edition's task journal, which is wider.
class KuiTaskInfoVN : public KuiTaskInfo {
 public:
  static KuiTaskInfoVN* create();
};
