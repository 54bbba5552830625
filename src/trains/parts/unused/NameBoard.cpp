/*
 * Puts one fixed pair of station names on a board's label; SetExpressBoard() does nothing.
 */
#include "trains/parts/unused/NameBoard.h"

DESCRIPTION(NameBoard, Component, boardText, expressBoard, SetExpressBoard, SetExpressStations)
DESCRIPTION(BoardData, Component, ExpressBoard, StationBoard)

void NameBoard::SetExpressStations() { boardText->text = "Chennai Central - New Delhi"; }
