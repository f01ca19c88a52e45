namespace Movra.Game;

/// <summary>Keeps the bundle loaded from which its object was made.</summary>
public class AssetBundleRef : Component
{
    public void Init(string res_path)
    {
    }
}
