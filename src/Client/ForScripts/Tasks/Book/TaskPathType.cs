namespace Willowgate;

public enum TaskPathType { Receive, Complete, Target }
