#pragma once

// Lets the models show toasts, ask for a code and play music. Called once at launch.
void connectModelsToGui();
