namespace Willowgate;

/// Short ways that all features share. Each folder adds those to what it owns.
public sealed partial class Helpers : SingleInstance<Helpers>;
