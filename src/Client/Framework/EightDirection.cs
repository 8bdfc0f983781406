namespace Willowgate;

/// Where a neighbour lies, as seen on the screen.
public enum EightDirection { Left, Right, Top, Down, LeftTop, LeftDown, RightTop, RightDown }
