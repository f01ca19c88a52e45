namespace Movra.Game;

/// <summary>
/// Finds screens and their bindings by name. Because names also come from servers and other players, only two kinds of
/// things can be found: templates directly in "UI" whose root object has a screen class, and classes derived from <see
/// cref="BaseSkin"/>. Only methods marked <see cref="CallableAttribute">callable</see> can be called on a screen by
/// name.
/// </summary>
public static class UIRegistry
{
    public static bool IsScreen(string name) =>
        IsValidName(name) && AssetStore.Current.Load<Template>("UI/" + name)?.RootHasComponent<XUI>() == true;

    /// <summary>Returns the template of a screen. Logs an error and returns null if there is no such screen.</summary>
    public static Template? FindScreen(string name)
    {
        var template = IsValidName(name) ? AssetStore.Current.Load<Template>("UI/" + name) : null;
        if (template == null)
            Log.Error("fail to create ui " + Shorten(name));
        else if (!template.RootHasComponent<XUI>())
            Log.Error("ui have no xui component, uiname:" + name);
        else
            return template;
        return null;
    }

    /// <summary>
    /// Creates the generated object that has typed references to the children of the named object; null if there is no
    /// class for it. Finds the class by name, because a search through all types would load every one of them.
    /// </summary>
    internal static BaseSkin? CreateSkin(string objectName) =>
        IsValidName(objectName)
            && typeof(UIRegistry).Assembly.GetType(
                $"{typeof(UIRegistry).Namespace}.Skin{objectName}") is { IsAbstract: false } type
            && type.IsSubclassOf(typeof(BaseSkin)) ? (BaseSkin)Activator.CreateInstance(type)! : null;

    private static bool IsValidName(string name) =>
        name.Length is > 0 and < 100 && name.All(c => char.IsAsciiLetterOrDigit(c) || c == '_');

    private static string Shorten(string name) => name.Length < 100 ? name : name[..100] + "...";
}
