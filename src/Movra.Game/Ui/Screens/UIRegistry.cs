namespace Movra.Game;

/// <summary>
/// Finds screens and their bindings by name. Names come from configuration, servers and other players, so only these
/// can be reached: templates directly in "UI" with a screen class on top, and classes derived from
/// <see cref="BaseSkin"/>. Of a screen's methods, only those marked <see cref="CallableAttribute">callable</see> can be
/// called by name.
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
    /// Creates the generated binding for objects of a name; null if there is none. The type is found by its name,
    /// because a search through all types would load every one of them.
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
