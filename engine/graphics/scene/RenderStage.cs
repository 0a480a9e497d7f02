namespace Engine;

/// <summary>The moments in a camera's picture at which a feature can draw, in their order.</summary>
public enum RenderStage
{
    /// <summary>For filling targets that the scene's shaders read.</summary>
    BeforeShadows,

    /// <summary>The scene's target is cleared.</summary>
    BeforeOpaque,

    /// <summary>The scene is drawn, and its depth can still be tested against.</summary>
    AfterTransparent,

    /// <summary>The place to replace <see cref="CameraFrame.Picture"/>.</summary>
    BeforePost,

    /// <summary>The finished picture is in <see cref="CameraFrame.Output"/>, which is the target now, with its whole area.</summary>
    AfterCamera,
}
