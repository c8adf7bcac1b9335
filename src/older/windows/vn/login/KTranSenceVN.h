/*
 * Leads the plain loading scene on to the edition's game.
 */
#pragma once
#include "older/windows/login/KTranSence.h"

class KTranSenceVN : public KTranSence {
 public:
  static Scene* scene();
  void loadSuccess() override;
};
