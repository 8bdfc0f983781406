namespace Willowgate;

/// The part of the ground that the game's camera shows: x and z in scene units.
static class GroundView
{
    /// How steep the camera looks down, in degrees.
    public static float Tilt => Math.Max(Define.CameraAngle, 10) + 5;

    /// From the ground below the camera to that in the middle of its picture.
    public static float Ahead => Define.cameraSkewingY / MathF.Tan(Tilt * MathF.PI / 180);

    /// The ground in the middle of a camera's picture.
    public static Vector2 Seen(SceneObject camera) => new(camera.WorldPosition.X, camera.WorldPosition.Z + Ahead);

    /// Half of what it shows.
    public static Vector2 Half(Camera camera) =>
        new(camera.Size * Screen.Width * camera.Viewport.Width / Math.Max(Screen.Height * camera.Viewport.Height, 1),
            camera.Size / MathF.Sin(Tilt * MathF.PI / 180));

    /// The middle of the view that goes with somebody, but not beyond the map's rim. A smaller map is centred.
    public static Vector2 Middle(Vector3 followed, Vector2 half, int width, int height)
    {
        var wanted = new Vector2(followed.X, followed.Z - CameraAngleFollowMgr.Behind + Ahead);
        return width == 0 ? wanted : new(Inside(wanted.X, half.X, width, Define.MapGridX), Inside(wanted.Y, half.Y, height, Define.MapGridZ));
    }

    static float Inside(float at, float half, int cells, float size)
    {
        float low = half - size / 2, high = (cells - 0.5f) * size - half;
        return low > high ? (low + high) / 2 : Math.Clamp(at, low, high);
    }
}
