namespace Movra.Game;

/// <summary>Whether a march to an alliance's building leads the other marches there or joins them.</summary>
public enum MarchGroupBuildType
{
    GROUP_BUILD_NULL,
    GROUP_BUILD_PUBLISH,
    GROUP_BUILD_JOIN,
}
