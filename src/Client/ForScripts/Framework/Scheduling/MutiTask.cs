namespace Willowgate;

/// <summary>Runs work of other threads on the main thread, with the next frame or after some game seconds.</summary>
[Scripted]
public static class MutiTask
{
    public static void Execute(Action action) => MainThread.Post(action);
    public static void Execute(Action action, string name) => Execute(action, 0, name);

    /// <summary>A name that is already queued keeps its first action and takes the new time.</summary>
    public static void Execute(Action action, float delayTime, string name = "")
    {
        double due = Clock.Time + delayTime;
        MainThread.Post(delayTime == 0 && name.Length == 0 ? action : () => DelayedActions.Instance.Add(action, due, name));
    }

    sealed class DelayedActions : SingletonSceneBehaviour<DelayedActions>
    {
        readonly List<(Action Action, double Due, string Name)> _waiting = [];

        public void Add(Action action, double due, string name)
        {
            if (name.Length > 0 && _waiting.FindIndex(entry => entry.Name == name) is >= 0 and var at)
                _waiting[at] = _waiting[at] with { Due = due };
            else
                _waiting.Add((action, due, name));
            Enabled = true;
        }

        /// <summary>Of those that are due together the last added runs first.</summary>
        protected override void OnFrame()
        {
            for (int i = _waiting.Count - 1; i >= 0; i--)
            {
                var (action, due, _) = _waiting[i];
                if (due > Clock.Time)
                    continue;
                _waiting.RemoveAt(i);
                WorkerCall.Guarded(action);
            }
            Enabled = _waiting.Count > 0;
        }
    }
}
