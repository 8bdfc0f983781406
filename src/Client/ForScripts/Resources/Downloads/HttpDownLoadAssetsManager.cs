namespace Willowgate;

/// Forgets a pending bundle request.
public sealed class HttpDownLoadAssetsManager : SingleInstance<HttpDownLoadAssetsManager>
{
    public void RemoveDownTask(string name, bool flag) => HotPatchManager.instance.Forget(name.ToLowerInvariant());
}
