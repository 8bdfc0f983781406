namespace Willowgate;

/// <summary>The part of the ground that the game's camera shows: x and z in scene units.</summary>
static class GroundView
{
    /// <summary>The camera's downward pitch, in degrees.</summary>
    public static float Tilt => Math.Max(Define.CameraAngle, 10) + 5;

    /// <summary>The distance from the ground below the camera to the ground at the centre of its view.</summary>
    public static float Ahead => Define.cameraSkewingY / MathF.Tan(Tilt * MathF.PI / 180);

    /// <summary>The ground at the centre of a camera's view.</summary>
    public static Vector2 Seen(SceneObject camera) => new(camera.WorldPosition.X, camera.WorldPosition.Z + Ahead);

    /// <summary>Half the size of the visible ground.</summary>
    public static Vector2 Half(Camera camera) =>
        new(camera.Size * Screen.Width * camera.Viewport.Width / Math.Max(Screen.Height * camera.Viewport.Height, 1),
            camera.Size / MathF.Sin(Tilt * MathF.PI / 180));

    /// <summary>The centre of a view that follows a position but stays inside the map. A map smaller than the view is centred.</summary>
    public static Vector2 Middle(Vector3 followed, Vector2 half, int width, int height)
    {
        var wanted = new Vector2(followed.X, followed.Z - CameraAngleFollowMgr.Behind + Ahead);
        return width == 0
            ? wanted
            : new(Inside(wanted.X, half.X, width, Define.MapGridX), Inside(wanted.Y, half.Y, height, Define.MapGridZ));
    }

    static float Inside(float at, float half, int cells, float size)
    {
        float low = half - size / 2, high = (cells - 0.5f) * size - half;
        return low > high ? (low + high) / 2 : Math.Clamp(at, low, high);
    }
}
