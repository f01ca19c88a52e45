namespace Movra.Game;

/// <summary>
/// What can be reached by a name. Names come from configuration, servers and other players, so a screen is only what
/// has a template of its own directly in "UI" with a screen class on top, a binding only what derives from <see cref="BaseSkin"/>,
/// and an operation only a method marked <see cref="CallableAttribute">callable</see>.
/// </summary>
public static class UIRegistry
{
    public static bool IsScreen(string name) =>
        IsPlain(name) && AssetStore.Current.Load<Template>("UI/" + name)?.HasOnTop<XUI>() == true;

    /// <summary>The template of a screen; null, with one line in the log, when there is no such screen.</summary>
    public static Template? FindScreen(string name)
    {
        var template = IsPlain(name) ? AssetStore.Current.Load<Template>("UI/" + name) : null;
        if (template == null)
            Log.Error("fail to create ui " + Shorten(name));
        else if (!template.HasOnTop<XUI>())
            Log.Error("ui have no xui component, uiname:" + name);
        else
            return template;
        return null;
    }

    /// <summary>
    /// The generated binding for objects of a name, or null. To look for it among all classes would load every one.
    /// </summary>
    internal static BaseSkin? CreateSkin(string objectName) =>
        IsPlain(objectName)
            && typeof(UIRegistry).Assembly.GetType(
                $"{typeof(UIRegistry).Namespace}.Skin{objectName}") is { IsAbstract: false } type
            && type.IsSubclassOf(typeof(BaseSkin)) ? (BaseSkin)Activator.CreateInstance(type)! : null;

    private static bool IsPlain(string name) =>
        name.Length is > 0 and < 100 && name.All(c => char.IsAsciiLetterOrDigit(c) || c == '_');

    private static string Shorten(string name) => name.Length < 100 ? name : name[..100] + "...";
}
