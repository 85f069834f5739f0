export * from '@/platform/documents/paths'
