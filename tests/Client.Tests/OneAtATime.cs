// The game runs on one thread and keeps its state in statics, so its tests do not run in parallel.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
