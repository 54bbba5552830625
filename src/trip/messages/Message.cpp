/*
 * Describes the fields of Message except isCalled, which changes during a trip.
 */
#include "trip/messages/Message.h"

RECORD_DESCRIPTION(Message, phrase, key, duration, category, polarity, messageType, flashType, score, colorType, header)
