using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Movra.Engine.Templates;

/// <summary>
/// Finds classes of an assembly by name or attribute. Loads only the classes that it finds, because loading all of them
/// takes a tenth of a second.
/// </summary>
internal sealed class TypeIndex
{
    private readonly ILookup<string, TypeDefinitionHandle> _names;
    private readonly MetadataReader _reader;

    public unsafe TypeIndex(Assembly assembly)
    {
        Assembly = assembly;
        if (!assembly.TryGetRawMetadata(out var metadata, out var length))
            throw new ArgumentException($"{assembly} has no metadata", nameof(assembly));
        _reader = new MetadataReader(metadata, length);
        _names = _reader.TypeDefinitions.ToLookup(type => _reader.GetString(_reader.GetTypeDefinition(type).Name));
    }

    public Assembly Assembly { get; }

    /// <summary>
    /// Returns the classes with this name. Top-level classes come before nested ones, so that a nested helper never
    /// hides a component of the same name.
    /// </summary>
    public IEnumerable<Type> Find(string name) => _names[name].Select(Load).OrderBy(static type => type.IsNested);

    /// <summary>Returns the classes that have an attribute.</summary>
    public IEnumerable<Type> FindWithAttribute(string attribute) =>
        _reader.CustomAttributes.Select(_reader.GetCustomAttribute)
        .Where(usage =>
            usage.Parent.Kind == HandleKind.TypeDefinition
            && _reader.StringComparer.Equals(AttributeNameOf(usage), attribute))
        .Select(static usage => (TypeDefinitionHandle)usage.Parent).Distinct().Select(Load);

    private StringHandle AttributeNameOf(CustomAttribute attribute)
    {
        if (attribute.Constructor.Kind == HandleKind.MethodDefinition)
            return _reader.GetTypeDefinition(
                _reader.GetMethodDefinition((MethodDefinitionHandle)attribute.Constructor).GetDeclaringType()).Name;
        var owner = _reader.GetMemberReference((MemberReferenceHandle)attribute.Constructor).Parent;
        return owner.Kind == HandleKind.TypeReference
            ? _reader.GetTypeReference((TypeReferenceHandle)owner).Name
            : default;
    }

    private Type Load(TypeDefinitionHandle type) => Assembly.ManifestModule.ResolveType(MetadataTokens.GetToken(type));
}
