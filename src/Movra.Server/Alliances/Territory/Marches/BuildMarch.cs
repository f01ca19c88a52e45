namespace Movra.Server;

/// <summary>A march to a building where no army is yet. If other armies arrive first, it joins them.</summary>
internal sealed class BuildMarch : SiteMarch
{
    public override MarchType Type => MarchType.Build;
}
