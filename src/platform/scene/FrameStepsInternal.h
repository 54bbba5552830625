// The steps of a frame that have no public header of their own. Each is defined in the module that it names, and called
// only by runFrame() in Frame.cpp.
#pragma once

namespace platform {

void updateInput();            // interface/Input.cpp: reads window events and dispatches touches to widgets
void fitCanvasesToScreen();    // interface/Canvas.cpp
void hideUnusedDebugItems();   // interface/DebugButtons.cpp
void publishWebRequests();     // services/WebRequest.cpp: makes the worker thread's progress visible to the game
void deliverServiceAnswers();  // services/phone/Later.cpp
void stepPhysicsWorld();       // space/Physics.cpp
void updateNavigation();       // space/Navigation.cpp

}  // namespace platform
