using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Movra.Server;

internal static class AttributedMethods
{
    /// <summary>
    /// Returns the server's static methods with an attribute, by name. Finds them in the assembly's metadata, because
    /// reflection on every method would load all classes.
    /// </summary>
    public static Dictionary<string, TDelegate> Find<TAttribute, TDelegate>()
        where TAttribute : Attribute where TDelegate : Delegate
    {
        var assembly = typeof(AttributedMethods).Assembly;
        using var file = new PEReader(File.OpenRead(assembly.Location));
        var reader = file.GetMetadataReader();
        var constructorToken = typeof(TAttribute).GetConstructors().Single().MetadataToken;
        return reader.CustomAttributes.Select(reader.GetCustomAttribute)
            .Where(attribute => MetadataTokens.GetToken(attribute.Constructor) == constructorToken)
            .Select(attribute =>
                (MethodInfo)assembly.ManifestModule.ResolveMethod(MetadataTokens.GetToken(attribute.Parent))!)
            .ToDictionary(method => method.Name, method => method.CreateDelegate<TDelegate>());
    }
}
