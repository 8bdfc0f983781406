namespace Willowgate;

public interface IUpdateComponent
{
    int InstanceId { get; }
    void OnUpdate();
}

/// <summary>Per-frame callbacks for objects that are not components.</summary>
public static partial class GameEntry
{
    public static void RegisterUpdateComponent(IUpdateComponent component) => UpdateList.Instance.Registered.Add(component);
    public static void RemoveUpdateComponent(IUpdateComponent component) => UpdateList.Instance.Remove(component);

    sealed class UpdateList : SingletonSceneBehaviour<UpdateList>
    {
        int _next;

        [Own] public List<IUpdateComponent> Registered { get; } = [];

        /// <summary>Safe during iteration: no other entry is skipped.</summary>
        public void Remove(IUpdateComponent component)
        {
            int at = Registered.IndexOf(component);
            if (at < 0)
                return;
            Registered.RemoveAt(at);
            if (at < _next)
                _next--;
        }

        protected override void OnFrame()
        {
            for (_next = 0; _next < Registered.Count;)
                try
                {
                    Registered[_next++].OnUpdate();
                }
                // One that throws must not end the others' frames.
                catch (Exception error)
                {
                    Log.Exception(error);
                }
        }
    }
}
