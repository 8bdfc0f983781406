namespace Willowgate;

/// <summary>Forgets a pending bundle request.</summary>
public sealed class HttpDownLoadAssetsManager : SingleInstance<HttpDownLoadAssetsManager>
{
    public void RemoveDownTask(string name, bool flag) => HotPatchManager.instance.Forget(name.ToLowerInvariant());
}
