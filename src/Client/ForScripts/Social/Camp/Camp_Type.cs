namespace Willowgate;

public enum Camp_Type { None, Feng, Bai }
