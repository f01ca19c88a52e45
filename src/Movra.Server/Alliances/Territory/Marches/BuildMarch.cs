namespace Movra.Server;

/// <summary>Begins the work at a building; if another was quicker, it joins him.</summary>
internal sealed class BuildMarch : SiteMarch
{
    public override MarchType Type => MarchType.Build;
}
